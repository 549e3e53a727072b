namespace Frameward.Engine;

/// <summary>
/// The root of a UI, which covers the screen. Its units are defined by <see cref="ReferenceSize"/>. The
/// layout is only computed when the canvas is drawn or a position is requested.
/// </summary>
[Scripted]
public sealed class Canvas : Component
{
    private readonly List<Appearance> _drawOrder = [];
    private readonly ShapeRenderer _brush = new();
    private LayoutBox? _box;
    private Camera? _camera;
    private long _drawnFrame = -1;

    /// <summary>
    /// The screen size in canvas units for which the UI is designed. <see cref="MatchHeight"/> determines how it is adapted to other aspect ratios.
    /// </summary>
    public Vec2 ReferenceSize { get; set; } = new(1280, 720);

    /// <summary>How the canvas is scaled on screens with another aspect ratio: 0 keeps the reference width, and 1 keeps the reference height.</summary>
    public float MatchHeight { get; set; } = 1;

    /// <summary>The number of screen pixels per canvas unit.</summary>
    public float ScaleFactor
    {
        get
        {
            float across = Screen.Width / ReferenceSize.X, up = Screen.Height / ReferenceSize.Y;
            return MathF.Max(across + (up - across) * Math.Clamp(MatchHeight, 0, 1), 0.001f);
        }
    }

    /// <summary>Canvases with a higher order are drawn in front of the others.</summary>
    public int SortOrder { get; set; }

    /// <summary>The orthographic camera for the canvas. One world unit is one canvas unit.</summary>
    public Camera Camera
    {
        get
        {
            if (!_camera.Exists())
                _camera = Object.Get<Camera>() ?? MakeCamera();
            _camera.OrthographicSize = Screen.Height / ScaleFactor / 2;
            return _camera;
        }
    }

    /// <summary>
    /// The function that decides which objects receive pointer events, or null to allow all objects. A tutorial can use it to limit what the player can press.
    /// </summary>
    public Func<SceneObject, bool>? PointerFilter { get; set; }

    /// <summary>Fills a list with the objects that block pointers at a screen position, from front to back.</summary>
    public void HitTestAll(Vec2 screen, List<SceneObject> hits)
    {
        hits.Clear();
        LayOut();
        for (int i = _drawOrder.Count - 1; i >= 0; i--)
        {
            if (IsHit(_drawOrder[i], screen))
                hits.Add(_drawOrder[i].Box.Object);
        }
    }

    /// <summary>Returns whether an opaque image fills the screen, so that nothing behind the canvas is visible.</summary>
    public bool CoversScreen()
    {
        LayOutForDrawing();
        foreach (ref readonly Appearance one in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_drawOrder))
        {
            if (one is not { Alpha: >= 1, Clip: null })
                continue;
            foreach (UiComponent piece in one.Box.Components)
            {
                if (piece is Image { EnabledInScene: true, IsOpaque: true } && FillsScreen(one.Transform.GetBounds(one.Box.BottomLeft, one.Box.ActualSize)))
                    return true;
            }
        }
        return false;
    }

    /// <summary>Draws all visible objects, from back to front.</summary>
    public void Draw(IUiRenderer painter)
    {
        LayOutForDrawing();
        _brush.Begin(painter);
        foreach (ref readonly Appearance one in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_drawOrder))
        {
            _brush.BeginObject(one);
            foreach (UiComponent piece in one.Box.Components)
            {
                if (piece.EnabledInScene)
                    piece.Draw(_brush);
            }
        }
        _brush.End();
    }

    /// <summary>Converts a screen position to a world position on the canvas.</summary>
    public Vec3 ToWorld(Vec2 screen)
    {
        Vec2 p = (screen - new Vec2(Screen.Width, Screen.Height) / 2) / ScaleFactor;
        return Object.WorldPosition + Object.WorldRotation.Rotate(new Vec3(p.X, p.Y, 0));
    }

    public override void CopyFrom(Component source)
    {
        var canvas = (Canvas)source;
        (ReferenceSize, MatchHeight, SortOrder) = (canvas.ReferenceSize, canvas.MatchHeight, canvas.SortOrder);
    }

    internal static Canvas? FindFor(SceneObject o)
    {
        for (SceneObject? above = o; above != null; above = above.Parent)
        {
            if (above.Get<Canvas>() is { } canvas)
                return canvas;
        }
        return null;
    }

    protected override void OnEnable() => RenderList.Add(this);

    protected override void OnDisable() => RenderList.Remove(this);

    /// <summary>Resizes the canvas to the screen and returns its transform to screen pixels.</summary>
    internal Transform2D UpdateTransform()
    {
        _box ??= Object.GetOrAdd<LayoutBox>();
        float factor = ScaleFactor;
        var size = new Vec2(Screen.Width, Screen.Height);
        _box.ActualSize = size / factor;
        return new(size / 2, new(factor, 0), new(0, factor));
    }

    /// <summary>Returns the frontmost object that blocks pointers at a screen position.</summary>
    internal SceneObject? HitTest(Vec2 screen)
    {
        LayOut();
        for (int i = _drawOrder.Count - 1; i >= 0; i--)
        {
            if (IsHit(_drawOrder[i], screen))
                return _drawOrder[i].Box.Object;
        }
        return null;
    }

    /// <summary>Updates the layout, but at most once while a frame is drawn, because nothing moves during that time.</summary>
    private void LayOutForDrawing()
    {
        if (RenderSystem.IsDrawing && _drawnFrame == Clock.FrameNumber)
            return;
        LayOut();
        _drawnFrame = RenderSystem.IsDrawing ? Clock.FrameNumber : -1;
    }

    /// <summary>Computes the layout of all visible objects, from back to front.</summary>
    private void LayOut()
    {
        _drawOrder.Clear();
        Transform2D plane = UpdateTransform();
        LayOut(_box!, new Appearance { Box = _box!, Transform = plane, Alpha = 1 });
    }

    private void LayOut(LayoutBox one, Appearance seen)
    {
        foreach (UiComponent piece in one.Components)
        {
            if (piece.EnabledInScene)
                piece.ModifyAppearance(ref seen);
        }
        if (seen.Hidden || seen.Alpha <= 0)
            return;
        _drawOrder.Add(seen);
        one.Arrange();
        LayChildren(one.Object, seen);
    }

    private void LayChildren(SceneObject parent, in Appearance seen)
    {
        IReadOnlyList<SceneObject> children = parent.Children;
        for (int i = 0; i < children.Count; i++)
        {
            SceneObject child = children[i];
            // Skip nested canvases, because they are drawn separately.
            if (!child.Active || child.Get<Canvas>() != null)
                continue;
            Appearance next = seen;
            if (child.Get<LayoutBox>() is { } inner)
            {
                next.Box = inner;
                next.Transform = inner.GetTransform(seen.Transform);
                LayOut(inner, next);
            }
            else if (child.Children.Count > 0)
            {
                next.Transform = seen.Transform.GetChild(new(child.Position.X, child.Position.Y), child.Rotation, child.Scale);
                LayChildren(child, next);
            }
        }
    }

    private static bool FillsScreen(in Rect area)
    {
        const float rounding = 0.5f;
        return area.X <= rounding && area.Y <= rounding && area.Right >= Screen.Width - rounding && area.Top >= Screen.Height - rounding;
    }

    private bool IsHit(in Appearance one, Vec2 screen)
    {
        bool catches = false, round = false;
        foreach (UiComponent piece in one.Box.Components)
        {
            catches |= piece.EnabledInScene && piece.IsHitTarget;
            round |= piece is Image { IsEllipse: true };
        }
        if (!catches || one.Clip is { } clip && !clip.Contains(screen))
            return false;
        Vec2 size = one.Box.ActualSize, p = one.Transform.FromParent(screen) - one.Box.BottomLeft;
        if (p.X < 0 || p.Y < 0 || p.X >= size.X || p.Y >= size.Y)
            return false;
        if (round && new Vec2(p.X / size.X - 0.5f, p.Y / size.Y - 0.5f).Length > 0.5f)
            return false;
        return PassesFilter(one.Box.Object);
    }

    /// <summary>Returns whether the pointer filter accepts an object. If the filter throws an exception, returns true, so that the UI stays usable.</summary>
    private bool PassesFilter(SceneObject o)
    {
        try
        {
            return PointerFilter == null || PointerFilter(o);
        }
        catch (Exception e)
        {
            Log.Exception(e, nameof(PointerFilter));
            return true;
        }
    }

    private Camera MakeCamera()
    {
        Camera made = Object.Add<Camera>();
        (made.Near, made.Far, made.SortOrder, made.CullingMask) = (-1000, 1000, 100 + SortOrder, Layers.GetMask("UI"));
        return made;
    }
}
