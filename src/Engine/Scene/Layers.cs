namespace Frameward.Engine;

/// <summary>The 32 layers of objects, by name. Cameras choose by them what they see.</summary>
[Scripted]
public static class Layers
{
    private const int MaxLayers = 32;
    private static readonly string[] _builtIn = ["Default", "UI", "Scene", "Model", "CGLayer", "AwakeTwoEffect"];
    private static readonly List<string> _names = [.. _builtIn];

    /// <summary>The number of a layer. A new name takes the next free one.</summary>
    public static int GetIndex(string name)
    {
        int number = _names.IndexOf(name);
        if (number >= 0)
            return number;
        if (_names.Count == MaxLayers)
        {
            Log.Error($"No layer is left for \"{name}\".");
            return 0;
        }
        _names.Add(name);
        return _names.Count - 1;
    }

    /// <summary>The name of a layer; empty when it has none.</summary>
    public static string GetName(int number) => (uint)number < _names.Count ? _names[number] : "";

    /// <summary>One bit for each of the layers.</summary>
    public static uint GetMask(params string[] names)
    {
        uint mask = 0;
        foreach (string name in names)
            mask |= 1u << GetIndex(name);
        return mask;
    }

    internal static void Reset()
    {
        _names.Clear();
        _names.AddRange(_builtIn);
    }
}
