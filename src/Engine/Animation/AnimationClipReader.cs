/*
 * Turns JSON animation data into clips made of curves and time markers. A character file holds
 * several named clips, with times in seconds and whole poses that are split into one curve per
 * joint. An object file holds one clip, with times in milliseconds and separate channels for each
 * animated object. Both paths check the length first, because markers and keys are compared with
 * it, and look for unread keys last. Invalid lengths, key orders and marker times throw an error,
 * so no partial result is returned.
 */
using System.Numerics;

namespace Frameward.Engine;

/// <summary>Reads character clips from .clips.json files and object clips from .clip.json files.</summary>
internal static class AnimationClipReader
{
    private const int MaxLengthMs = 3_600_000;

    public static IReadOnlyDictionary<string, AnimationClip> ReadCharacterClips(string path, byte[] data)
    {
        var clips = new Dictionary<string, AnimationClip>();
        foreach ((string name, JsonObjectReader clip) in JsonObjectReader.Parse(path, data).GetMembers())
            clips[name] = ReadCharacterClip(clip);
        return clips;
    }

    public static AnimationClip ReadObjectClip(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        int ms = RoundAndValidateLengthMs("ms", file, file.GetInt("ms"));
        var clip = new AnimationClip(ms, file.GetBool("loop")) { Markers = ReadMarkers(file, 1, ms) };
        // A clip without tracks is valid: it still has a length and markers.
        if (file.GetObject("tracks") is { } tracks)
        {
            foreach ((string name, JsonObjectReader track) in tracks.GetMembers())
                ReadTrack(clip, name, track);
        }
        file.WarnAboutUnreadKeys();
        return clip;
    }

    private static AnimationClip ReadCharacterClip(JsonObjectReader data)
    {
        float length = data.GetFloat("length");
        int ms = RoundAndValidateLengthMs("length", data, length * 1000);
        var clip = new AnimationClip(ms, data.GetBool("loop"))
        {
            UsesJointAngles = true,
            ControlsVerticalPosition = data.GetBool("free"),
            Markers = ReadMarkers(data, 1000, ms),
        };
        foreach ((string name, List<(float, Vector3)> keys) in ReadPoses(data, length))
        {
            // The curve receives the length only if the clip loops; otherwise it receives 0.
            var curve = new Curve(keys, Interpolation.Smooth, clip.IsLooping ? length : 0);
            // The movement belongs to no joint, so it is stored as the position of the track with
            // the empty name. Other names become joint rotations.
            if (name == "move")
                clip.GetOrAddTrack("").Position = curve;
            else
                clip.GetOrAddTrack(name).Rotation = curve;
        }
        data.WarnAboutUnreadKeys();
        return clip;
    }

    /// <summary>Splits the poses of a clip into separate keys for each joint.</summary>
    private static Dictionary<string, List<(float Time, Vector3 Value)>> ReadPoses(JsonObjectReader data, float length)
    {
        var tracks = new Dictionary<string, List<(float Time, Vector3 Value)>>();
        float last = float.NegativeInfinity;
        JsonObjectReader[] all = [.. data.GetObjects("keys")];
        // Names are collected from all poses before any is split. If "legR" first appears in the
        // last pose, "leg" is still split in the earlier ones, so each side gets a continuous
        // track.
        HashSet<string> names = [.. all.SelectMany(k => k.GetKeys())];
        foreach (JsonObjectReader key in all)
        {
            float time = key.GetFloat("at");
            // Equal times are rejected too. Add relies on this: a joint that already has a key at
            // the current time can only have got it from the same pose.
            if (time <= last || time < 0 || time > length)
                throw key.CreateError("at", "key times must be in ascending order, from 0 to the length of the clip");
            last = time;
            foreach (string name in key.GetKeys().Where(n => n != "at"))
            {
                Vector3 value = ToVector3(key.GetFloats(name) ?? throw key.CreateError(name, "one to three angles in degrees are expected"));
                // Keys such as "leg" apply to both sides. Split them into a left and a right key if the clip also contains keys that apply to a single side,
                // such as "legR".
                string[] joints = names.Contains(name + "R") || names.Contains(name + "L") ? [name + "R", name + "L"] : [name];
                foreach (string joint in joints)
                    Add(joint, time, value);
            }
        }
        return tracks;

        // If a pose sets "leg" to 30 and "legR" to 10, the right leg gets 40 and the left leg 30,
        // whichever comes first.
        void Add(string name, float time, Vector3 value)
        {
            if (!tracks.TryGetValue(name, out List<(float Time, Vector3 Value)>? keys))
                tracks[name] = keys = [];
            // A pose can set both "leg" (left and right) and "legR". Merge the two resulting keys of the right leg by adding their angles.
            if (keys.Count > 0 && keys[^1].Time == time)
                keys[^1] = (time, keys[^1].Value + value);
            else
                keys.Add((time, value));
        }
    }

    private static void ReadTrack(AnimationClip clip, string name, JsonObjectReader data)
    {
        Interpolation interpolation = data.GetBool("line") ? Interpolation.Linear : Interpolation.Eased;
        AnimationClip.Track track = clip.GetOrAddTrack(name);
        // The minimum counts include the time: 4 means a time and three values, 2 a time and at
        // least one value. "on" ignores the "line" setting, because a switch has no values in
        // between.
        track.Position = ReadChannel("move", 4, interpolation);
        track.Rotation = ReadChannel("turn", 4, interpolation);
        track.Scale = ReadChannel("scale", 2, interpolation);
        track.Opacity = ReadChannel("fade", 2, interpolation);
        track.Active = ReadChannel("on", 2, Interpolation.Constant);
        data.WarnAboutUnreadKeys();

        Curve? ReadChannel(string channel, int minCount, Interpolation channelInterpolation)
        {
            // A missing or empty channel stays null, which makes AnimationPlayer leave that
            // property of the object alone.
            if (data.GetFloatArrays(channel, minCount) is not { Length: > 0 } rows)
                return null;
            for (int i = 0; i < rows.Length; i++)
            {
                if (i > 0 && rows[i][0] <= rows[i - 1][0])
                    throw data.CreateError(channel, "key times must be in ascending order");
                if (rows[i].Length == 3)
                    throw data.CreateError(channel, "the time must be followed by one or three values");
            }
            // The rows are in ascending order, so checking the last one is enough. Unlike in
            // character clips, late keys cause a warning instead of an error.
            if (rows[^1][0] > clip.LengthMs)
                data.AddWarning(channel, $"it is cut off, because the clip ends after {clip.LengthMs} ms");
            // A single value fills all three components: [500, 2] becomes (2, 2, 2) at 0.5 s,
            // which scales evenly.
            return new Curve([.. rows.Select(r => (r[0] / 1000, r.Length == 2 ? new Vector3(r[1]) : ToVector3(r.AsSpan(1))))], channelInterpolation);
        }
    }

    /// <summary>
    /// The range applies to the rounded value, so 0.6 ms passes as 1 and 0.4 ms is rejected as 0.
    /// </summary>
    private static int RoundAndValidateLengthMs(string key, JsonObjectReader data, float ms) =>
        MathF.Round(ms) is >= 1 and <= MaxLengthMs ? (int)MathF.Round(ms) : throw data.CreateError(key, "a length from 1 ms to one hour is expected");

    /// <summary>
    /// Markers may lie exactly at the start or the end. They are sorted because AnimationPlayer
    /// walks through them by index and stops at the first one that is not yet due. Markers with
    /// equal times keep their order.
    /// </summary>
    private static AnimationMarker[] ReadMarkers(JsonObjectReader data, float msPerUnit, int length)
    {
        return [.. data.GetTuples("marks", "at", "name").Select(mark =>
        {
            int ms = (int)MathF.Round(mark.GetFloat("at") * msPerUnit);
            return ms >= 0 && ms <= length ? new AnimationMarker(ms, mark.GetString("name"))
                : throw mark.CreateError("at", $"the marker is outside of the clip, which is {length} ms long");
        }).OrderBy(m => m.TimeMs)];
    }

    /// <summary>
    /// Missing components become 0, so a pose value of [30] turns a joint by its first angle only.
    /// </summary>
    private static Vector3 ToVector3(ReadOnlySpan<float> v) => new(v[0], v.Length > 1 ? v[1] : 0, v.Length > 2 ? v[2] : 0);
}
