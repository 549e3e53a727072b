namespace Frameward.Engine;

/// <summary>The 32 layers to which scene objects can belong. Each camera only draws certain layers.</summary>
[ScriptAccessible]
public static class Layers
{
    private const int MaxLayers = 32;
    private static readonly string[] _builtInNames = ["Default", "UI", "Scene", "Model", "CGLayer", "AwakeTwoEffect"];
    private static readonly List<string> _names = [.. _builtInNames];

    /// <summary>Returns the index of a layer. If the name is new, assigns it to the next free layer.</summary>
    public static int GetOrAddIndex(string name)
    {
        int index = _names.IndexOf(name);
        if (index >= 0)
            return index;
        if (_names.Count == MaxLayers)
        {
            Log.Error($"The layer \"{name}\" cannot be added, because all {MaxLayers} layers are in use.");
            return 0;
        }
        _names.Add(name);
        return _names.Count - 1;
    }

    /// <summary>Returns the name of a layer, or an empty string if it has none.</summary>
    public static string GetName(int index) => (uint)index < _names.Count ? _names[index] : "";

    /// <summary>Returns a bit mask of the given layers.</summary>
    public static uint GetMask(params string[] names)
    {
        uint mask = 0;
        foreach (string name in names)
            mask |= 1u << GetOrAddIndex(name);
        return mask;
    }

    internal static void Reset()
    {
        _names.Clear();
        _names.AddRange(_builtInNames);
    }
}
