namespace Frameward.Engine;

/// <summary>A kind of <see cref="SceneryElement"/>.</summary>
/// <param name="ColorCount">The number of required colours.</param>
/// <param name="Parameters">The names of the optional parameters.</param>
public sealed record SceneryKind(string Name, int ColorCount, params string[] Parameters)
{
    internal static readonly SceneryKind[] FloorKinds = [new("stones", 0, "rows", "leaves")];

    internal static readonly SceneryKind[] BackdropKinds =
    [
        new("fill", 2, "from", "to"),
        new("stars", 1, "count", "to", "seed"),
        new("sun", 3, "x", "y", "radius", "glow"),
        new("clouds", 4, "count", "from", "to", "length"),
        new("ridge", 2, "y", "rise", "wave", "seed"),
        new("towers", 3, "count", "y", "size"),
        new("trees", 4, "count", "y", "size"),
        new("grass", 3, "y", "size", "seed"),
    ];

    /// <summary>Returns the kind of backdrop element with the given name, or null if it is unknown.</summary>
    public static SceneryKind? FindBackdropKind(string name) => Array.Find(BackdropKinds, kind => kind.Name == name);
}

/// <summary>A decorative element painted on a backdrop or floor, such as stars or stones.</summary>
public sealed record SceneryElement(string Kind, IReadOnlyList<Color> Colors, IReadOnlyDictionary<string, float> Parameters)
{
    public float GetParameter(string name, float defaultValue = 0) => Parameters.TryGetValue(name, out float value) ? value : defaultValue;

    /// <summary>Reads an element. Adds warnings to the file check if its kind is not one of the given kinds, or if colours are missing.</summary>
    internal static SceneryElement Read(JsonObjectReader data, SceneryKind[] kinds)
    {
        string name = data.GetString("kind");
        if (name == "")
            throw data.CreateError("kind", "the name of a motif is expected");
        Color[] colors = data.GetColors("colors");
        var kind = Array.Find(kinds, kind => kind.Name == name);
        if (kind == null)
            data.AddWarning("kind", $"there is no {name} here: the kinds are {string.Join(", ", kinds.Select(kind => kind.Name))}");
        else if (colors.Length < kind.ColorCount)
            data.AddWarning("colors", $"{name} requires {kind.ColorCount} colours");
        var parameters = new Dictionary<string, float>();
        foreach (string key in (kind?.Parameters ?? data.GetKeys().Where(key => key is not ("kind" or "colors"))).Where(data.Contains))
            parameters[key] = data.GetFloat(key);
        data.WarnAboutUnreadKeys();
        return new SceneryElement(name, colors, parameters);
    }
}

/// <summary>A flat layer behind or in front of the stage. All lengths are in pixels at a screen height of 720.</summary>
/// <param name="Top">The distance from the top of the screen to the top of the layer.</param>
/// <param name="Bottom">The distance from the top of the screen to the bottom of the layer.</param>
/// <param name="Parallax">The distance by which the layer moves when the camera moves by one metre.</param>
public sealed record BackdropLayer(float Top, float Bottom, float Parallax, bool IsInFront, IReadOnlyList<SceneryElement> Motifs);

/// <summary>The background and foreground layers of a scene.</summary>
[ScriptAccessible]
public sealed class Backdrop : Asset
{
    private const float ReferenceHeight = 720;

    public IReadOnlyList<BackdropLayer> Layers { get; private init; } = [];

    internal static Backdrop Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        var layers = new List<BackdropLayer>();
        foreach (JsonObjectReader layer in file.GetObjects("layers"))
        {
            float top = layer.GetFloat("top"), foot = layer.GetFloat("foot", ReferenceHeight);
            if (!(top < foot && top >= -ReferenceHeight && foot <= 2 * ReferenceHeight))
                throw layer.CreateError("foot", $"\"top\" and \"foot\" must be in ascending order, from {-ReferenceHeight} to {2 * ReferenceHeight}");
            layers.Add(new BackdropLayer(top, foot, layer.GetFloat("pace"), layer.GetBool("front"),
                [.. layer.GetObjects("paint").Select(element => SceneryElement.Read(element, SceneryKind.BackdropKinds))]));
            layer.WarnAboutUnreadKeys();
        }
        file.WarnAboutUnreadKeys();
        return new Backdrop { Layers = layers };
    }
}

/// <summary>The flat floor of a stage at y = 0.</summary>
/// <param name="Left">The left edge in world space.</param>
/// <param name="Surface">The pattern on the floor.</param>
public sealed record Floor(float Left, float Right, float Front, float Back, SceneryElement Surface)
{
    internal static Floor Read(JsonObjectReader data)
    {
        float[] area = data.GetFloats("area", 4) ?? throw data.CreateError("area", "[left, right, front, back] is expected");
        JsonObjectReader paint = data.GetObject("paint") ?? throw data.CreateError("paint", "the motif of the floor is missing");
        SceneryElement surface = SceneryElement.Read(paint, SceneryKind.FloorKinds);
        data.WarnAboutUnreadKeys();
        return new Floor(area[0], area[1], area[2], area[3], surface);
    }
}
