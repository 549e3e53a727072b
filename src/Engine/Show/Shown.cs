using System.Collections;

namespace Frameward.Engine;

/// <summary>What a viewer has to draw: everything that runs, in order of appearance. The game does not read these lists.</summary>
public static class Shown
{
    private static readonly List<Camera> _cameras = [];
    private static readonly List<ModelView> _models = [];
    private static readonly List<EffectView> _effects = [];
    private static readonly List<Lamp> _lamps = [];
    private static readonly List<Canvas> _canvases = [];

    /// <summary>By their order, the lowest first.</summary>
    public static Listed<Camera> Cameras
    {
        get
        {
            Sort(_cameras, static c => c.Order);
            return new(_cameras);
        }
    }

    public static Listed<ModelView> Models => new(_models);
    public static Listed<EffectView> Effects => new(_effects);
    public static Listed<Lamp> Lamps => new(_lamps);

    /// <summary>By their order, the lowest first: each draws over those before it. See <see cref="Canvas.Paint"/>.</summary>
    public static Listed<Canvas> Canvases
    {
        get
        {
            Sort(_canvases, static c => c.Order);
            return new(_canvases);
        }
    }

    /// <summary>The lines of this frame, in the world.</summary>
    public static IReadOnlyList<SketchLine> Sketch => Engine.Sketch.Lines;

    /// <summary>The panels and texts of this frame.</summary>
    public static IReadOnlyList<OverlayPiece> Overlay => Engine.Overlay.Pieces;

    internal static List<Panel> Panels { get; } = [];

    internal static void Add(Camera camera) => _cameras.Add(camera);
    internal static void Remove(Camera camera) => _cameras.Remove(camera);
    internal static void Add(ModelView view) => _models.Add(view);
    internal static void Remove(ModelView view) => _models.Remove(view);
    internal static void Add(EffectView view) => _effects.Add(view);
    internal static void Remove(EffectView view) => _effects.Remove(view);
    internal static void Add(Lamp lamp) => _lamps.Add(lamp);
    internal static void Remove(Lamp lamp) => _lamps.Remove(lamp);
    internal static void Add(Canvas canvas) => _canvases.Add(canvas);
    internal static void Remove(Canvas canvas) => _canvases.Remove(canvas);

    internal static void Reset()
    {
        _cameras.Clear();
        _models.Clear();
        _effects.Clear();
        _lamps.Clear();
        _canvases.Clear();
        Panels.Clear();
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

/// <summary>A list that can only be read. Going through it makes no garbage, as going through a list's interface does.</summary>
public readonly struct Listed<T>(List<T> list) : IReadOnlyList<T>
{
    public int Count => list.Count;

    public T this[int index] => list[index];

    public List<T>.Enumerator GetEnumerator() => list.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
