using System.Numerics;

namespace Frameward.Engine;

/// <summary>Reads effect files. Each part has one key that names its kind; the others say how it looks and when.</summary>
internal static class EffectReader
{
    private const int MostParticles = 2000;

    /// <summary>Players choose among 0 to this.</summary>
    private const int HighestLevel = 2;

    /// <summary>Whatever stays behind is remembered for so long, so it cannot be forever.</summary>
    private const float LongestLife = 60_000;

    public static Effect Read(string path, byte[] data)
    {
        Fields file = Fields.Parse(path, data);
        int ms = file.Whole("ms", 1000);
        if (ms <= 0)
            throw file.Wrong("ms", "a length above 0 is expected");
        bool loops = file.Flag("loop"), staysBehind = file.Flag("world");
        EffectPart[] parts = [.. file.Objects("parts").Select(p => Part(p, ms, loops, staysBehind))];
        var effect = new Effect { Ms = ms, Loops = loops, Parts = parts, Models = [.. parts.Where(p => p.Kind == EffectKind.Model)] };
        file.Done();
        return effect;
    }

    private static EffectPart Part(Fields data, int effectMs, bool loops, bool staysBehind)
    {
        EffectKind kind = Enum.GetValues<EffectKind>().Cast<EffectKind?>().FirstOrDefault(k => data.Has(Key(k!.Value)))
            ?? throw data.Wrong("kind", $"one of {string.Join(", ", Enum.GetValues<EffectKind>().Select(Key))} is expected");
        float from = data.Number("from");
        Tint[] colors = data.Colors("color");
        EffectPart part = new(kind)
        {
            From = from,
            Ms = data.Number("ms", effectMs - from),
            Place = Place(data),
            Size = Pair(data, "size", Vector2.One),
            Width = Pair(data, "width", new Vector2(0.1f)),
            Angle = Math.Clamp(data.Number("angle", 360), 0, 360),
            Color = colors.Length > 0 ? colors[0] : Tint.White,
            Fade = colors.Length > 0 ? colors[^1] : Tint.White,
            Covers = data.Text("blend", "add") switch
            {
                "add" => false,
                "cover" => true,
                _ => throw data.Wrong("blend", "add or cover is expected"),
            },
            Flat = data.Flag("flat"),
            Warns = data.Flag("warn"),
            Level = data.Whole("level"),
            StaysBehind = data.Flag("world", staysBehind),
            Life = Pair(data, "life", new Vector2(500)),
            Speed = Pair(data, "speed", default),
            Gravity = data.Number("gravity"),
            Bounces = data.Flag("bounce"),
        };
        part = WithKind(part, data);
        if (data.Numbers("cone", 4) is { } cone)
        {
            part = part with { Way = new Vector3(cone[0], cone[1], cone[2]), Spread = cone[3] };
            if (part.Way == default)
                throw data.Wrong("cone", "a direction and an angle are expected");
        }
        if (data.Has("shape"))
            part = part with
            {
                Shape = Enum.TryParse(data.Text("shape"), ignoreCase: true, out EffectShape shape)
                ? shape : throw data.Wrong("shape", "there is no such shape")
            };
        if (!(part.Life.X >= 0 && part.Life.X <= part.Life.Y && part.Life.Y <= LongestLife))
            throw data.Wrong(part.Kind == EffectKind.Trail ? "trail" : "life", "up to a minute is expected, the shortest first");
        if (AtOnce(part, loops ? effectMs : float.PositiveInfinity) > MostParticles)
            throw data.Wrong(Key(kind), $"it shows more than {MostParticles} at once");
        FindUnseen(data, part, effectMs, loops);
        data.Done();
        return part;
    }

    /// <summary>Warns of a part that is invisible or cut off.</summary>
    private static void FindUnseen(Fields data, EffectPart part, int effectMs, bool loops)
    {
        bool flies = part.Kind is EffectKind.Burst or EffectKind.Stream;
        if (part.From >= effectMs)
            data.Doubt("from", $"it is never shown, because the effect ends after {effectMs} ms");
        else if (part.Ms <= 0)
            data.Doubt("ms", "it is never shown, because its time is 0");
        else if (!(loops && flies) && part.From + MathF.Max(part.Ms, flies ? part.Life.X : 0) > effectMs + 1)
            data.Doubt(data.Has("ms") ? "ms" : "life", $"it is cut off, because the effect ends after {effectMs} ms");
        if (part.Level > HighestLevel)
            data.Doubt("level", $"it is never shown, because {HighestLevel} is the highest quality");
        if (part.Color.A == 0 && part.Fade.A == 0)
            data.Doubt("color", "it is invisible: the last two digits are 00");
        if (part.Kind is EffectKind.Star or EffectKind.Burst or EffectKind.Stream or EffectKind.Cracks && part.Count <= 0 || part.Kind != EffectKind.Trail && part.Size == default)
            data.Doubt(Key(part.Kind), "it is invisible with 0");
    }

    /// <summary>How many rays or particles there are at most, with those of earlier rounds.</summary>
    private static float AtOnce(EffectPart part, float round)
    {
        return part.Kind switch
        {
            EffectKind.Burst => part.Count * Rounds(part.Life.Y),
            EffectKind.Stream => part.Count * MathF.Min(part.Ms, part.Life.Y) / 1000 * Rounds(part.Ms + part.Life.Y),
            _ => part.Count,
        };

        float Rounds(float lasts) => MathF.Ceiling(MathF.Max(lasts / round, 1));
    }

    /// <summary>The value of the kind's own key says what matters most for that kind.</summary>
    private static EffectPart WithKind(EffectPart part, Fields data)
    {
        string key = Key(part.Kind);
        switch (part.Kind)
        {
            case EffectKind.Flash or EffectKind.Ring:
                return part with { Size = Pair(data, key, default) };
            case EffectKind.Lamp:
                return part with { Size = new Vector2(data.Number(key)) };
            case EffectKind.Mark:
                return part with { Size = Pair(data, key, default), Shape = EffectShape.Disc, Flat = true, Covers = true };
            case EffectKind.Trail:
                return part with { Life = new Vector2(data.Number(key) * 1000) };
            case EffectKind.Model:
                return part with { Model = data.Link<Template>(key) };
            default:
                return part with { Count = data.Number(key) };
        }
    }

    private static Matrix4x4 Place(Fields data)
    {
        Vector3 at = data.Vector("at"), turn = data.Vector("turn");
        return Axes.World(new Vec3(at.X, at.Y, at.Z), Quat.FromEuler(new Vec3(turn.X, turn.Y, turn.Z)), Vec3.One);
    }

    private static Vector2 Pair(Fields data, string key, Vector2 missing) =>
        data.Numbers(key) is { } v ? new Vector2(v[0], v.Length > 1 ? v[1] : v[0]) : missing;

    private static string Key(EffectKind kind) => kind.ToString().ToLowerInvariant();
}
