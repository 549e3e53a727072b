/*
 * Turns an effect file into an Effect and rejects or warns about values that would not work. Read
 * takes the settings of the whole effect first, because ReadPart needs its length, loop flag and
 * world setting as defaults and limits. ReadPart finds the kind from the keys, fills in the common
 * values, lets ReadKindSpecificValue replace some of them, and only then checks the result. Errors
 * stop the whole read with an exception, while warnings leave the part in the effect. Unread keys
 * are reported last, once the Get calls have been made.
 */
using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Reads effect files. The kind of each effect part depends on which key it contains. For example, a part with the key "burst" is a burst of particles.
/// </summary>
internal static class EffectReader
{
    /// <summary>
    /// Compared with the peak that GetPeakParticleCount returns, not with the number in the file.
    /// Exactly 2000 still passes.
    /// </summary>
    private const int MaxParticlesPerPart = 2000;

    /// <summary>The maximum lifetime of particles and trails. It limits how many transforms an effect has to record.</summary>
    private const float MaxLifetimeMs = 60_000;

    public static Effect Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        int ms = file.GetInt("ms", 1000);
        // The length is the divisor in CountOverlappingLoops when the effect loops, so 0 must not
        // get past this point.
        if (ms <= 0)
            throw file.CreateError("ms", "a length above 0 is expected");
        bool loops = file.GetBool("loop"), usesWorldSpace = file.GetBool("world");
        // The spread runs the query at once, so an error in a part is thrown here and not when the
        // effect is first drawn.
        EffectPart[] parts = [.. file.GetObjects("parts").Select(p => ReadPart(p, ms, loops, usesWorldSpace))];
        var effect = new Effect { LengthMs = ms, IsLooping = loops, Parts = parts, PartsWithModels = [.. parts.Where(p => p.Kind == EffectPartKind.Model)] };
        file.WarnAboutUnreadKeys();
        return effect;
    }

    private static EffectPart ReadPart(JsonObjectReader data, int effectMs, bool loops, bool usesWorldSpace)
    {
        // Kinds are tried in the order of their enum values, and the first one with a matching key
        // wins. The cast to a nullable type makes a failed search return null instead of the kind
        // with value 0.
        EffectPartKind kind = Enum.GetValues<EffectPartKind>().Cast<EffectPartKind?>().FirstOrDefault(k => data.Contains(GetKey(k!.Value)))
            ?? throw data.CreateError("kind", $"one of {string.Join(", ", Enum.GetValues<EffectPartKind>().Select(GetKey))} is expected");
        float from = data.GetFloat("from");
        Color[] colors = data.GetColors("color");
        // Without "ms", a part lasts until the effect ends: from 300 in an effect of 1000 ms gives
        // 700 ms. Of several colours, only the first and the last are used, and a single colour
        // fills both.
        EffectPart part = new(kind)
        {
            StartMs = from,
            LengthMs = data.GetFloat("ms", effectMs - from),
            Matrix = ReadMatrix(data),
            Size = ReadPair(data, "size", Vector2.One),
            Width = ReadPair(data, "width", new Vector2(0.1f)),
            Angle = Math.Clamp(data.GetFloat("angle", 360), 0, 360),
            Color = colors.Length > 0 ? colors[0] : Color.White,
            EndColor = colors.Length > 0 ? colors[^1] : Color.White,
            IsDepthTested = data.GetString("blend", "add") switch
            {
                "add" => false,
                "cover" => true,
                _ => throw data.CreateError("blend", "\"add\" or \"cover\" is expected"),
            },
            IsHorizontal = data.GetBool("flat"),
            IsAttackWarning = data.GetBool("warn"),
            MinQualityLevel = data.GetInt("level"),
            UseWorldSpace = data.GetBool("world", usesWorldSpace),
            Lifetime = ReadPair(data, "life", new Vector2(500)),
            Speed = ReadPair(data, "speed", default),
            Gravity = data.GetFloat("gravity"),
            Bounces = data.GetBool("bounce"),
        };
        // Must follow the common values, because it replaces some of them, and precede "shape", so
        // that a file can still change the disc of a mark.
        part = ReadKindSpecificValue(part, data);
        if (data.GetFloats("cone", 4) is { } cone)
        {
            part = part with { Direction = new Vector3(cone[0], cone[1], cone[2]), Spread = cone[3] };
            if (part.Direction == default)
                throw data.CreateError("cone", "[x, y, z, angle] with a direction other than [0, 0, 0] is expected");
        }
        if (data.Contains("shape"))
            part = part with
            {
                Shape = Enum.TryParse(data.GetString("shape"), ignoreCase: true, out EffectPartShape shape)
                ? shape : throw data.CreateError("shape", $"one of {string.Join(", ", Enum.GetNames<EffectPartShape>()).ToLowerInvariant()} is expected")
            };
        // Written as a negated condition so that NaN fails too. A trail has its lifetime from
        // "trail" in seconds, so 60 is accepted and 61 is rejected.
        if (!(part.Lifetime.X >= 0 && part.Lifetime.X <= part.Lifetime.Y && part.Lifetime.Y <= MaxLifetimeMs))
            throw data.CreateError(part.Kind == EffectPartKind.Trail ? "trail" : "life",
                $"the shortest and the longest lifetime are expected, up to {MaxLifetimeMs} ms");
        // An effect that does not loop gets an infinite loop length, which makes the overlap count
        // 1.
        if (GetPeakParticleCount(part, loops ? effectMs : float.PositiveInfinity) > MaxParticlesPerPart)
            throw data.CreateError(GetKey(kind), $"it shows more than {MaxParticlesPerPart} particles at once");
        WarnIfInvisibleOrCutOff(data, part, effectMs, loops);
        data.WarnAboutUnreadKeys();
        return part;
    }

    private static void WarnIfInvisibleOrCutOff(JsonObjectReader data, EffectPart part, int effectMs, bool loops)
    {
        bool hasParticles = part.Kind is EffectPartKind.Burst or EffectPartKind.Stream;
        // At most one timing warning is added. A stream from 600 with "ms" 300 and a shortest life
        // of 500 ends at 1100, which is cut off in a single run of 1000 ms. Looping particles are
        // exempt, as they live on into the next loop. Without "ms", the length itself fits
        // exactly, so only the lifetime can be to blame.
        if (part.StartMs >= effectMs)
            data.AddWarning("from", $"it is never shown, because the effect ends after {effectMs} ms");
        else if (part.LengthMs <= 0)
            data.AddWarning("ms", "it is never shown, because its duration is 0");
        else if (!(loops && hasParticles) && part.StartMs + MathF.Max(part.LengthMs, hasParticles ? part.Lifetime.X : 0) > effectMs + 1)
            data.AddWarning(data.Contains("ms") ? "ms" : "life", $"it is cut off, because the effect ends after {effectMs} ms");
        if (part.MinQualityLevel > EffectPart.HighestQualityLevel)
            data.AddWarning("level", $"it is never shown, because {EffectPart.HighestQualityLevel} is the highest quality level");
        // Both ends must be fully transparent, because a part that fades in or out is still
        // visible.
        if (part.Color.A == 0 && part.EndColor.A == 0)
            data.AddWarning("color", "it is invisible, because the last two digits of the colour, its opacity, are 00");
        // The count matters for the four listed kinds, the size for everything but trails. A size
        // counts as 0 only if both of its numbers are 0.
        if (part.Kind is EffectPartKind.Star or EffectPartKind.Burst or EffectPartKind.Stream or EffectPartKind.Cracks && part.Count <= 0
            || part.Kind != EffectPartKind.Trail && part.Size == default)
            data.AddWarning(GetKey(part.Kind), "it is invisible, because its count or size is 0");
    }

    /// <summary>Returns how many particles a part can show at the same time, including particles from earlier loops.</summary>
    private static float GetPeakParticleCount(EffectPart part, float loopMs)
    {
        // With loops of 1000 ms and lifetimes up to 2500 ms, a burst of 100 overlaps three times
        // and gives 300. The count of a stream is per second: 50 over 1000 ms gives 50 per loop,
        // times four overlaps, which is 200.
        return part.Kind switch
        {
            EffectPartKind.Burst => part.Count * CountOverlappingLoops(part.Lifetime.Y),
            EffectPartKind.Stream => part.Count * MathF.Min(part.LengthMs, part.Lifetime.Y) / 1000 * CountOverlappingLoops(part.LengthMs + part.Lifetime.Y),
            _ => part.Count,
        };

        float CountOverlappingLoops(float durationMs) => MathF.Ceiling(MathF.Max(durationMs / loopMs, 1));
    }

    /// <summary>Reads the property that is named after the part's kind. For example, "burst": 20 defines a burst of 20 particles.</summary>
    private static EffectPart ReadKindSpecificValue(EffectPart part, JsonObjectReader data)
    {
        string key = GetKey(part.Kind);
        switch (part.Kind)
        {
            case EffectPartKind.Flash or EffectPartKind.Ring:
                return part with { Size = ReadPair(data, key, default) };
            case EffectPartKind.Lamp:
                return part with { Size = new Vector2(data.GetFloat(key)) };
            // Overrides "flat" and "blend" from the file, whatever they say.
            case EffectPartKind.Mark:
                return part with { Size = ReadPair(data, key, default), Shape = EffectPartShape.Disc, IsHorizontal = true, IsDepthTested = true };
            // Converts seconds to milliseconds and uses the result as both the shortest and the
            // longest lifetime: 0.5 becomes 500 and 500.
            case EffectPartKind.Trail:
                return part with { Lifetime = new Vector2(data.GetFloat(key) * 1000) };
            case EffectPartKind.Model:
                return part with { Model = data.GetAssetPath<Prefab>(key) };
            default:
                return part with { Count = data.GetFloat(key) };
        }
    }

    /// <summary>
    /// The scale stays at one, because the size of a part is kept separately in Size.
    /// </summary>
    private static Matrix4x4 ReadMatrix(JsonObjectReader data)
    {
        Vector3 at = data.GetVector3("at"), turn = data.GetVector3("turn");
        return CoordinateSystems.CreateTransformMatrix(new Vec3(at.X, at.Y, at.Z), Quat.FromEuler(new Vec3(turn.X, turn.Y, turn.Z)), Vec3.One);
    }

    /// <summary>
    /// A single number fills both components, and numbers after the second are ignored.
    /// </summary>
    private static Vector2 ReadPair(JsonObjectReader data, string key, Vector2 defaultValue) =>
        data.GetFloats(key) is { } v ? new Vector2(v[0], v.Length > 1 ? v[1] : v[0]) : defaultValue;

    /// <summary>
    /// The enum names are the keys of the file format, so renaming a kind changes which files can
    /// be read.
    /// </summary>
    private static string GetKey(EffectPartKind kind) => kind.ToString().ToLowerInvariant();
}
