namespace Frameward.Engine;

/// <summary>What a viewer has to draw: everything that runs, in order of appearance. The game does not read these lists.</summary>
public static class Shown
{
    private static readonly List<Camera> cameras = [];
    private static readonly List<ModelView> models = [];
    private static readonly List<EffectView> effects = [];
    private static readonly List<Lamp> lamps = [];
    private static readonly List<Canvas> canvases = [];

    /// <summary>By their order, the lowest first.</summary>
    public static IReadOnlyList<Camera> Cameras
    {
        get
        {
            Sort(cameras, static c => c.Order);
            return cameras;
        }
    }

    public static IReadOnlyList<ModelView> Models => models;
    public static IReadOnlyList<EffectView> Effects => effects;
    public static IReadOnlyList<Lamp> Lamps => lamps;

    /// <summary>By their order, the lowest first: each draws over those before it. See <see cref="Canvas.Paint"/>.</summary>
    public static IReadOnlyList<Canvas> Canvases
    {
        get
        {
            Sort(canvases, static c => c.Order);
            return canvases;
        }
    }

    /// <summary>The lines of this frame, in the world.</summary>
    public static IReadOnlyList<SketchLine> Sketch => Engine.Sketch.Lines;

    /// <summary>The panels and texts of this frame.</summary>
    public static IReadOnlyList<OverlayPiece> Overlay => Engine.Overlay.Pieces;

    internal static void Add(Camera camera) => cameras.Add(camera);
    internal static void Remove(Camera camera) => cameras.Remove(camera);
    internal static void Add(ModelView view) => models.Add(view);
    internal static void Remove(ModelView view) => models.Remove(view);
    internal static void Add(EffectView view) => effects.Add(view);
    internal static void Remove(EffectView view) => effects.Remove(view);
    internal static void Add(Lamp lamp) => lamps.Add(lamp);
    internal static void Remove(Lamp lamp) => lamps.Remove(lamp);
    internal static void Add(Canvas canvas) => canvases.Add(canvas);
    internal static void Remove(Canvas canvas) => canvases.Remove(canvas);

    internal static void Reset()
    {
        cameras.Clear();
        models.Clear();
        effects.Clear();
        lamps.Clear();
        canvases.Clear();
    }

    /// <summary>Almost always in order already; equal ones keep the order in which they came.</summary>
    private static void Sort<T>(List<T> list, Func<T, int> order)
    {
        for (int i = 1; i < list.Count; i++)
        {
            for (int k = i; k > 0 && order(list[k]) < order(list[k - 1]); k--)
                (list[k], list[k - 1]) = (list[k - 1], list[k]);
        }
    }
}
