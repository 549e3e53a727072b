namespace Frameward.Engine;

/// <summary>One step of painting: its kind, colours and measures. Viewers know the kinds.</summary>
public sealed record Stroke(string Kind, IReadOnlyList<Tint> Colors, IReadOnlyDictionary<string, float> Measures)
{
    public float Measure(string name, float missing = 0) => Measures.TryGetValue(name, out float value) ? value : missing;

    internal static Stroke Read(Fields data)
    {
        var measures = new Dictionary<string, float>();
        string kind = data.Text("kind");
        Tint[] colors = data.Colors("colors");
        foreach (string key in data.Keys().Where(k => k is not ("kind" or "colors")))
            measures[key] = data.Number(key);
        return kind != "" ? new Stroke(kind, colors, measures) : throw data.Wrong("kind", "a kind of stroke is expected");
    }
}

/// <summary>
/// A layer that stands flat behind the stage, or before it. Heights are units of which 720 fill the screen, from its top;
/// it moves by <see cref="Pace"/> of them for each metre of the camera's way.
/// </summary>
public sealed record BackdropLayer(float Top, float Foot, float Pace, bool IsInFront, IReadOnlyList<Stroke> Strokes);

/// <summary>Sky and far layers, cut out flat like paper. Each is painted once, from the back to the front.</summary>
[Scripted]
public sealed class Backdrop : Asset
{
    private const float Screenful = 720;

    public IReadOnlyList<BackdropLayer> Layers { get; private init; } = [];

    internal static Backdrop Read(string path, byte[] data)
    {
        Fields file = Fields.Parse(path, data);
        var layers = new List<BackdropLayer>();
        foreach (Fields layer in file.Objects("layers"))
        {
            float top = layer.Number("top"), foot = layer.Number("foot", Screenful);
            if (!(top < foot && top >= -Screenful && foot <= 2 * Screenful))
                throw layer.Wrong("foot", "it has to lie below the top, and not far from the screen");
            layers.Add(new BackdropLayer(top, foot, layer.Number("pace"), layer.Flag("front"), [.. layer.Objects("paint").Select(Stroke.Read)]));
            layer.Done();
        }
        file.Done();
        return new Backdrop { Layers = layers };
    }
}

/// <summary>The flat ground of a stage, y = 0. Figures throw their shadows on it.</summary>
/// <param name="Left">Where it begins and ends, in the world.</param>
/// <param name="Paint">How its surface looks.</param>
public sealed record Floor(float Left, float Right, float Front, float Back, Stroke Paint)
{
    internal static Floor Read(Fields data)
    {
        float[] area = data.Numbers("area", 4) ?? throw data.Wrong("area", "[left, right, front, back] is expected");
        Stroke paint = Stroke.Read(data.Object("paint") ?? throw data.Wrong("paint", "a surface is expected"));
        data.Done();
        return new Floor(area[0], area[1], area[2], area[3], paint);
    }
}
