namespace Frameward.Engine;

/// <summary>
/// The root of an interface. It covers the screen and counts in its own units, of which the reference size fills the
/// screen. Nothing below it has a place before somebody draws it or asks for one.
/// </summary>
[Scripted]
public sealed class Canvas : Component
{
    private readonly List<Appearance> _laid = [];
    private readonly Brush _brush = new();
    private Box? _box;
    private Camera? _camera;
    private long _drawnFrame = -1;

    /// <summary>The size of the screen in units, if it has this shape.</summary>
    public Vec2 Reference { get; set; } = new(1280, 720);

    /// <summary>Whose units stay whole on a screen of another shape: 0 the width's, 1 the height's.</summary>
    public float Match { get; set; } = 1;

    /// <summary>Pixels of the screen in one unit.</summary>
    public float Factor
    {
        get
        {
            float across = Screen.Width / Reference.X, up = Screen.Height / Reference.Y;
            return MathF.Max(across + (up - across) * Math.Clamp(Match, 0, 1), 0.001f);
        }
    }

    /// <summary>Canvases of a higher order lie in front.</summary>
    public int Order { get; set; }

    /// <summary>The eye that sees the canvas from the front, one unit of the world for each of its own.</summary>
    public Camera Camera
    {
        get
        {
            if (!_camera.Exists())
                _camera = Object.Get<Camera>() ?? MakeCamera();
            _camera.Flat = Screen.Height / Factor / 2;
            return _camera;
        }
    }

    /// <summary>Objects for which this says no let pointers through. A tutorial narrows the player's choice with it.</summary>
    public Func<SceneObject, bool>? MayTouch { get; set; }

    /// <summary>Fills a list with the objects that stop a pointer at this place, the front one first.</summary>
    public void HitAll(Vec2 screen, List<SceneObject> hits)
    {
        hits.Clear();
        Lay();
        for (int i = _laid.Count - 1; i >= 0; i--)
        {
            if (Stops(_laid[i], screen))
                hits.Add(_laid[i].Box.Object);
        }
    }

    /// <summary>Whether something on it fills the screen, so that nothing behind the canvas can be seen.</summary>
    public bool HidesAll()
    {
        LayToDraw();
        foreach (ref readonly Appearance one in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_laid))
        {
            if (one is not { Alpha: >= 1, Clip: null })
                continue;
            foreach (Piece piece in one.Box.Pieces)
            {
                if (piece is Picture { Running: true, IsSolid: true } && FillsScreen(one.Plane.Around(one.Box.Low, one.Box.Extent)))
                    return true;
            }
        }
        return false;
    }

    /// <summary>Shows everything that can be seen, from back to front.</summary>
    public void Paint(IPainter painter)
    {
        LayToDraw();
        _brush.Begin(painter);
        foreach (ref readonly Appearance one in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_laid))
        {
            _brush.Take(one);
            foreach (Piece piece in one.Box.Pieces)
            {
                if (piece.Running)
                    piece.Paint(_brush);
            }
        }
        _brush.End();
    }

    /// <summary>A place on the screen as a point of the world on the canvas.</summary>
    public Vec3 ToWorld(Vec2 screen)
    {
        Vec2 p = (screen - new Vec2(Screen.Width, Screen.Height) / 2) / Factor;
        return Object.WorldAt + Object.WorldTurn.Turn(new Vec3(p.X, p.Y, 0));
    }

    public override void CopyFrom(Component source)
    {
        var canvas = (Canvas)source;
        (Reference, Match, Order) = (canvas.Reference, canvas.Match, canvas.Order);
    }

    internal static Canvas? Of(SceneObject o)
    {
        for (SceneObject? above = o; above != null; above = above.Parent)
        {
            if (above.Get<Canvas>() is { } canvas)
                return canvas;
        }
        return null;
    }

    protected override void WhenEnabled() => Shown.Add(this);

    protected override void WhenDisabled() => Shown.Remove(this);

    /// <summary>Spans the screen, and answers where it lies there.</summary>
    internal Plane Fit()
    {
        _box ??= Object.GetOrAdd<Box>();
        float factor = Factor;
        var size = new Vec2(Screen.Width, Screen.Height);
        _box.Extent = size / factor;
        return new(size / 2, new(factor, 0), new(0, factor));
    }

    /// <summary>The front object that stops a pointer at this place.</summary>
    internal SceneObject? Top(Vec2 screen)
    {
        Lay();
        for (int i = _laid.Count - 1; i >= 0; i--)
        {
            if (Stops(_laid[i], screen))
                return _laid[i].Box.Object;
        }
        return null;
    }

    /// <summary>Nothing moves while a frame is drawn, so once is enough.</summary>
    private void LayToDraw()
    {
        if (ShowSteps.IsDrawing && _drawnFrame == Clock.Frame)
            return;
        Lay();
        _drawnFrame = ShowSteps.IsDrawing ? Clock.Frame : -1;
    }

    /// <summary>Gives everything that can be seen its place, from back to front.</summary>
    private void Lay()
    {
        _laid.Clear();
        Plane plane = Fit();
        Lay(_box!, new Appearance { Box = _box!, Plane = plane, Alpha = 1 });
    }

    private void Lay(Box one, Appearance seen)
    {
        foreach (Piece piece in one.Pieces)
        {
            if (piece.Running)
                piece.Adjust(ref seen);
        }
        if (seen.Hidden || seen.Alpha <= 0)
            return;
        _laid.Add(seen);
        one.Arrange();
        LayChildren(one.Object, seen);
    }

    private void LayChildren(SceneObject parent, in Appearance seen)
    {
        IReadOnlyList<SceneObject> children = parent.Children;
        for (int i = 0; i < children.Count; i++)
        {
            SceneObject child = children[i];
            // A canvas within this one shows itself, in its own order.
            if (!child.Active || child.Get<Canvas>() != null)
                continue;
            Appearance next = seen;
            if (child.Get<Box>() is { } inner)
            {
                next.Box = inner;
                next.Plane = inner.Within(seen.Plane);
                Lay(inner, next);
            }
            else if (child.Children.Count > 0)
            {
                next.Plane = seen.Plane.Of(new(child.At.X, child.At.Y), child.Turn, child.Scale);
                LayChildren(child, next);
            }
        }
    }

    private static bool FillsScreen(in Rect area)
    {
        const float rounding = 0.5f;
        return area.X <= rounding && area.Y <= rounding && area.Right >= Screen.Width - rounding && area.Top >= Screen.Height - rounding;
    }

    private bool Stops(in Appearance one, Vec2 screen)
    {
        bool catches = false, round = false;
        foreach (Piece piece in one.Box.Pieces)
        {
            catches |= piece.Running && piece.Catches;
            round |= piece is Picture { Round: true };
        }
        if (!catches || one.Clip is { } clip && !clip.Contains(screen))
            return false;
        Vec2 size = one.Box.Extent, p = one.Plane.In(screen) - one.Box.Low;
        if (p.X < 0 || p.Y < 0 || p.X >= size.X || p.Y >= size.Y)
            return false;
        if (round && new Vec2(p.X / size.X - 0.5f, p.Y / size.Y - 0.5f).Length > 0.5f)
            return false;
        return Lets(one.Box.Object);
    }

    /// <summary>A filter that fails must not lock the player out.</summary>
    private bool Lets(SceneObject o)
    {
        try
        {
            return MayTouch == null || MayTouch(o);
        }
        catch (Exception e)
        {
            Log.Exception(e, nameof(MayTouch));
            return true;
        }
    }

    private Camera MakeCamera()
    {
        Camera made = Object.Add<Camera>();
        (made.Near, made.Far, made.Order, made.Sees) = (-1000, 1000, 100 + Order, Layers.Mask("UI"));
        return made;
    }
}
