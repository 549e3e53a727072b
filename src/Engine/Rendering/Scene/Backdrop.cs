namespace Frameward.Engine;

/// <summary>One step of painting: its kind, colours and measures. Viewers know the kinds.</summary>
public sealed record Stroke(string Kind, IReadOnlyList<Color> Colors, IReadOnlyDictionary<string, float> Parameters)
{
    public float GetParameter(string name, float missing = 0) => Parameters.TryGetValue(name, out float value) ? value : missing;

    internal static Stroke Read(JsonFields data)
    {
        var measures = new Dictionary<string, float>();
        string kind = data.GetString("kind");
        Color[] colors = data.GetColors("colors");
        foreach (string key in data.GetKeys().Where(k => k is not ("kind" or "colors")))
            measures[key] = data.GetFloat(key);
        return kind != "" ? new Stroke(kind, colors, measures) : throw data.CreateError("kind", "a kind of stroke is expected");
    }
}

/// <summary>
/// A layer that stands flat behind the stage, or before it. Heights are units of which 720 fill the screen, from its top;
/// it moves by <see cref="Parallax"/> of them for each metre of the camera's way.
/// </summary>
public sealed record BackdropLayer(float Top, float Bottom, float Parallax, bool IsInFront, IReadOnlyList<Stroke> Strokes);

/// <summary>Sky and far layers, cut out flat like paper. Each is painted once, from the back to the front.</summary>
[Scripted]
public sealed class Backdrop : Asset
{
    private const float ReferenceHeight = 720;

    public IReadOnlyList<BackdropLayer> Layers { get; private init; } = [];

    internal static Backdrop Read(string path, byte[] data)
    {
        JsonFields file = JsonFields.Parse(path, data);
        var layers = new List<BackdropLayer>();
        foreach (JsonFields layer in file.GetObjects("layers"))
        {
            float top = layer.GetFloat("top"), foot = layer.GetFloat("foot", ReferenceHeight);
            if (!(top < foot && top >= -ReferenceHeight && foot <= 2 * ReferenceHeight))
                throw layer.CreateError("foot", "it has to lie below the top, and not far from the screen");
            layers.Add(new BackdropLayer(top, foot, layer.GetFloat("pace"), layer.GetBool("front"), [.. layer.GetObjects("paint").Select(Stroke.Read)]));
            layer.WarnAboutUnreadKeys();
        }
        file.WarnAboutUnreadKeys();
        return new Backdrop { Layers = layers };
    }
}

/// <summary>The flat ground of a stage, y = 0. Figures throw their shadows on it.</summary>
/// <param name="Left">Where it begins and ends, in the world.</param>
/// <param name="Surface">How its surface looks.</param>
public sealed record Floor(float Left, float Right, float Front, float Back, Stroke Surface)
{
    internal static Floor Read(JsonFields data)
    {
        float[] area = data.GetFloats("area", 4) ?? throw data.CreateError("area", "[left, right, front, back] is expected");
        Stroke paint = Stroke.Read(data.GetObject("paint") ?? throw data.CreateError("paint", "a surface is expected"));
        data.WarnAboutUnreadKeys();
        return new Floor(area[0], area[1], area[2], area[3], paint);
    }
}
