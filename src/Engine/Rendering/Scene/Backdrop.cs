namespace Frameward.Engine;

/// <summary>A decorative element painted on a backdrop or floor, such as stars or stones. The renderer defines which kinds are available.</summary>
public sealed record SceneryElement(string Kind, IReadOnlyList<Color> Colors, IReadOnlyDictionary<string, float> Parameters)
{
    public float GetParameter(string name, float defaultValue = 0) => Parameters.TryGetValue(name, out float value) ? value : defaultValue;

    internal static SceneryElement Read(JsonObjectReader data)
    {
        var parameters = new Dictionary<string, float>();
        string kind = data.GetString("kind");
        Color[] colors = data.GetColors("colors");
        foreach (string key in data.GetKeys().Where(k => k is not ("kind" or "colors")))
            parameters[key] = data.GetFloat(key);
        return kind != "" ? new SceneryElement(kind, colors, parameters) : throw data.CreateError("kind", "the name of a motif is expected");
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
                [.. layer.GetObjects("paint").Select(SceneryElement.Read)]));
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
        SceneryElement paint = SceneryElement.Read(data.GetObject("paint") ?? throw data.CreateError("paint", "the motif of the floor is missing"));
        data.WarnAboutUnreadKeys();
        return new Floor(area[0], area[1], area[2], area[3], paint);
    }
}
