using System.Collections;

namespace Frameward.Engine;

/// <summary>The enabled cameras, models, effects, lights and canvases that the renderer uses. Game logic must not use these lists.</summary>
public static class RenderRegistry
{
    private static readonly List<Camera> _cameras = [];
    private static readonly List<ModelInstance> _models = [];
    private static readonly List<EffectInstance> _effects = [];
    private static readonly List<PointLight> _pointLights = [];
    private static readonly List<Canvas> _canvases = [];

    /// <summary>All cameras, sorted by their order.</summary>
    public static ReadOnlyList<Camera> Cameras
    {
        get
        {
            Sort(_cameras, static c => c.SortOrder);
            return new(_cameras);
        }
    }

    public static ReadOnlyList<ModelInstance> Models => new(_models);
    public static ReadOnlyList<EffectInstance> Effects => new(_effects);
    public static ReadOnlyList<PointLight> PointLights => new(_pointLights);

    /// <summary>All canvases in drawing order, from back to front.</summary>
    public static ReadOnlyList<Canvas> Canvases
    {
        get
        {
            Sort(_canvases, static c => c.SortOrder);
            return new(_canvases);
        }
    }

    /// <summary>The debug lines of this frame in world space.</summary>
    public static IReadOnlyList<DebugLine> DebugLines => Engine.DebugDraw.Lines;

    /// <summary>The debug UI elements of this frame.</summary>
    public static IReadOnlyList<DebugUiElement> DebugUi => Engine.DebugUi.Elements;

    internal static List<LayoutObstacle> LayoutObstacles { get; } = [];

    internal static void Add(Camera camera) => _cameras.Add(camera);
    internal static void Remove(Camera camera) => _cameras.Remove(camera);
    internal static void Add(ModelInstance instance) => _models.Add(instance);
    internal static void Remove(ModelInstance instance) => _models.Remove(instance);
    internal static void Add(EffectInstance instance) => _effects.Add(instance);
    internal static void Remove(EffectInstance instance) => _effects.Remove(instance);
    internal static void Add(PointLight pointLight) => _pointLights.Add(pointLight);
    internal static void Remove(PointLight pointLight) => _pointLights.Remove(pointLight);
    internal static void Add(Canvas canvas) => _canvases.Add(canvas);
    internal static void Remove(Canvas canvas) => _canvases.Remove(canvas);

    internal static void Reset()
    {
        _cameras.Clear();
        _models.Clear();
        _effects.Clear();
        _pointLights.Clear();
        _canvases.Clear();
        LayoutObstacles.Clear();
    }

    /// <summary>Sorts a list with a stable insertion sort, which is fast because the list is usually sorted already.</summary>
    private static void Sort<T>(List<T> list, Func<T, int> getSortOrder)
    {
        for (int i = 1; i < list.Count; i++)
        {
            for (int k = i; k > 0 && getSortOrder(list[k]) < getSortOrder(list[k - 1]); k--)
                (list[k], list[k - 1]) = (list[k - 1], list[k]);
        }
    }
}

/// <summary>A read-only view of a list that can be enumerated without allocating memory.</summary>
public readonly struct ReadOnlyList<T>(List<T> list) : IReadOnlyList<T>
{
    public int Count => list.Count;

    public T this[int index] => list[index];

    public List<T>.Enumerator GetEnumerator() => list.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
