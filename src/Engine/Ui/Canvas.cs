namespace Frameward.Engine;

/// <summary>The root of a full-screen UI. Its layout is updated automatically whenever the UI is drawn or handles pointer input.</summary>
[ScriptAccessible]
public sealed class Canvas : Component
{
    private readonly List<UiDrawState> _visibleObjects = [];
    private readonly ShapeRenderer _shapeRenderer = new();
    private LayoutBox? _box;
    private Camera? _camera;
    private long _lastDrawnFrame = -1;

    /// <summary>The screen size for which the UI is designed, in canvas units.</summary>
    public Vec2 ReferenceSize { get; set; } = new(1280, 720);

    /// <summary>
    /// Defines how the canvas is scaled to the screen size: 0 keeps the reference width, 1 keeps the reference height, and values in between interpolate
    /// between the two.
    /// </summary>
    public float MatchWidthOrHeight { get; set; } = 1;

    /// <summary>Whether the canvas is scaled so that its reference size always fits on the screen, regardless of <see cref="MatchWidthOrHeight"/>.</summary>
    public bool ShowsWholeReferenceSize { get; set; }

    /// <summary>The number of screen pixels per canvas unit.</summary>
    public float ScaleFactor
    {
        get
        {
            float across = Screen.Width / ReferenceSize.X, up = Screen.Height / ReferenceSize.Y;
            return MathF.Max(ShowsWholeReferenceSize ? MathF.Min(across, up) : across + (up - across) * Math.Clamp(MatchWidthOrHeight, 0, 1), 0.001f);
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
                _camera = SceneObject.Get<Camera>() ?? CreateCamera();
            _camera.OrthographicSize = Screen.Height / ScaleFactor / 2;
            return _camera;
        }
    }

    /// <summary>The function that decides which objects receive pointer events, or null to allow all objects.</summary>
    public Func<SceneObject, bool>? PointerFilter { get; set; }

    /// <summary>Fills a list with the objects hit by a pointer at the given screen position, from front to back.</summary>
    public void HitTestAll(Vec2 screen, List<SceneObject> hits)
    {
        hits.Clear();
        UpdateLayout();
        for (int i = _visibleObjects.Count - 1; i >= 0; i--)
        {
            if (IsHit(_visibleObjects[i], screen))
                hits.Add(_visibleObjects[i].Box.SceneObject);
        }
    }

    /// <summary>Returns whether an opaque image fills the screen, so that nothing behind the canvas is visible.</summary>
    public bool CoversScreen()
    {
        EnsureLayoutIsCurrent();
        foreach (ref readonly UiDrawState item in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_visibleObjects))
        {
            if (item is not { Alpha: >= 1, Clip: null })
                continue;
            foreach (UiComponent component in item.Box.Components)
            {
                if (component is Image { EnabledInScene: true, IsOpaque: true }
                    && FillsScreen(item.Transform.TransformBounds(item.Box.BottomLeft, item.Box.ActualSize)))
                    return true;
            }
        }
        return false;
    }

    /// <summary>Draws all visible objects, from back to front.</summary>
    public void Draw(IUiRenderer renderer)
    {
        EnsureLayoutIsCurrent();
        _shapeRenderer.Begin(renderer);
        foreach (ref readonly UiDrawState item in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_visibleObjects))
        {
            _shapeRenderer.SetDrawState(item);
            foreach (UiComponent component in item.Box.Components)
            {
                if (component.EnabledInScene)
                    component.Draw(_shapeRenderer);
            }
        }
        _shapeRenderer.End();
    }

    /// <summary>Converts a screen position to a world position on the canvas.</summary>
    public Vec3 ScreenToWorld(Vec2 screen)
    {
        Vec2 p = (screen - new Vec2(Screen.Width, Screen.Height) / 2) / ScaleFactor;
        return SceneObject.WorldPosition + SceneObject.WorldRotation.Rotate(new Vec3(p.X, p.Y, 0));
    }

    public override void CopyFrom(Component source)
    {
        var canvas = (Canvas)source;
        (ReferenceSize, MatchWidthOrHeight, ShowsWholeReferenceSize, SortOrder) =
            (canvas.ReferenceSize, canvas.MatchWidthOrHeight, canvas.ShowsWholeReferenceSize, canvas.SortOrder);
    }

    internal static Canvas? FindInParents(SceneObject o)
    {
        for (SceneObject? above = o; above != null; above = above.Parent)
        {
            if (above.Get<Canvas>() is { } canvas)
                return canvas;
        }
        return null;
    }

    protected override void OnEnable() => RenderRegistry.Add(this);

    protected override void OnDisable() => RenderRegistry.Remove(this);

    /// <summary>Resizes the canvas to fill the screen, and returns the transform from canvas units to screen pixels.</summary>
    internal Transform2D FitToScreen()
    {
        _box ??= SceneObject.GetOrAdd<LayoutBox>();
        float factor = ScaleFactor;
        var size = new Vec2(Screen.Width, Screen.Height);
        _box.ActualSize = size / factor;
        return new(size / 2, new(factor, 0), new(0, factor));
    }

    /// <summary>Returns the frontmost object that blocks pointer input at a screen position, or null if there is none.</summary>
    internal SceneObject? HitTest(Vec2 screen)
    {
        UpdateLayout();
        for (int i = _visibleObjects.Count - 1; i >= 0; i--)
        {
            if (IsHit(_visibleObjects[i], screen))
                return _visibleObjects[i].Box.SceneObject;
        }
        return null;
    }

    /// <summary>Updates the layout. While a frame is being drawn, only the first call has an effect.</summary>
    private void EnsureLayoutIsCurrent()
    {
        if (RenderSystem.IsDrawing && _lastDrawnFrame == Clock.FrameNumber)
            return;
        UpdateLayout();
        _lastDrawnFrame = RenderSystem.IsDrawing ? Clock.FrameNumber : -1;
    }

    /// <summary>Computes the layout of all visible objects and lists them in drawing order.</summary>
    private void UpdateLayout()
    {
        _visibleObjects.Clear();
        Transform2D transform = FitToScreen();
        UpdateLayout(_box!, new UiDrawState { Box = _box!, Transform = transform, Alpha = 1 });
    }

    private void UpdateLayout(LayoutBox item, UiDrawState state)
    {
        foreach (UiComponent component in item.Components)
        {
            if (component.EnabledInScene)
                component.ModifyDrawState(ref state);
        }
        if (state.Hidden || state.Alpha <= 0)
            return;
        _visibleObjects.Add(state);
        item.ArrangeChildren();
        UpdateChildLayout(item.SceneObject, state);
    }

    private void UpdateChildLayout(SceneObject parent, in UiDrawState state)
    {
        IReadOnlyList<SceneObject> children = parent.Children;
        for (int i = 0; i < children.Count; i++)
        {
            SceneObject child = children[i];
            // Skip nested canvases, because they are drawn separately.
            if (!child.Active || child.Get<Canvas>() != null)
                continue;
            UiDrawState next = state;
            if (child.Get<LayoutBox>() is { } inner)
            {
                if (parent.Get<LayoutBox>() == null)
                    inner.ArrangeWithin(Vec2.Zero, Vec2.Zero);
                next.Box = inner;
                next.Transform = inner.UpdatePositionAndGetTransform(state.Transform);
                UpdateLayout(inner, next);
            }
            else if (child.Children.Count > 0)
            {
                next.Transform = state.Transform.GetChildTransform(new(child.Position.X, child.Position.Y), child.Rotation, child.Scale);
                UpdateChildLayout(child, next);
            }
        }
    }

    private static bool FillsScreen(in Rect area)
    {
        const float rounding = 0.5f;
        return area.X <= rounding && area.Y <= rounding && area.Right >= Screen.Width - rounding && area.Top >= Screen.Height - rounding;
    }

    private bool IsHit(in UiDrawState item, Vec2 screen)
    {
        bool isHitTarget = false, isEllipse = false;
        foreach (UiComponent component in item.Box.Components)
        {
            isHitTarget |= component.EnabledInScene && component.IsHitTarget;
            isEllipse |= component is Image { IsEllipse: true };
        }
        if (!isHitTarget || item.Clip is { } clip && !clip.Contains(screen))
            return false;
        Vec2 size = item.Box.ActualSize, p = item.Transform.ParentToLocal(screen) - item.Box.BottomLeft;
        if (p.X < 0 || p.Y < 0 || p.X >= size.X || p.Y >= size.Y)
            return false;
        if (isEllipse && new Vec2(p.X / size.X - 0.5f, p.Y / size.Y - 0.5f).Length > 0.5f)
            return false;
        return PassesPointerFilter(item.Box.SceneObject);
    }

    /// <summary>Returns whether the pointer filter accepts an object. If the filter throws an exception, returns true, so that the UI stays usable.</summary>
    private bool PassesPointerFilter(SceneObject o)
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

    private Camera CreateCamera()
    {
        Camera camera = SceneObject.Add<Camera>();
        (camera.Near, camera.Far, camera.SortOrder, camera.CullingMask) = (-1000, 1000, 100 + SortOrder, Layers.GetMask("UI"));
        return camera;
    }
}
