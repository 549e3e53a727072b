/*
 * Turns JSON clip files into Clip objects whose curves run in seconds. Figure files give times in
 * seconds and a whole pose per key, so ReadPoses first regroups the poses into one list of keys
 * per joint, from which ReadFigureClip builds the curves. Object files give times in ms and keys
 * per track, which ReadTrack turns into curves channel by channel. Both ways share the checks of
 * length and marks, and call Done only after they have asked for their fields.
 */
using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Reads both kinds of clip files: NAME.clips.json with many clips for figures, where a key holds a whole pose, and
/// NAME.clip.json with one clip for objects, where each track has keys of its own.
/// </summary>
internal static class ClipReader
{
    /// <summary>
    /// Checked on the rounded number before the cast to int; 0.4 ms rounds to 0 and is refused.
    /// </summary>
    private const int LongestMs = 3_600_000;

    public static IReadOnlyDictionary<string, Clip> ReadMany(string path, byte[] data)
    {
        var clips = new Dictionary<string, Clip>();
        foreach ((string name, Fields clip) in Fields.Parse(path, data).Members())
            clips[name] = ReadFigureClip(clip);
        return clips;
    }

    public static Clip ReadOne(string path, byte[] data)
    {
        Fields file = Fields.Parse(path, data);
        int ms = Length("ms", file, file.Whole("ms"));
        var clip = new Clip(ms, file.Flag("loop")) { Marks = ReadMarks(file, 1, ms) };
        if (file.Object("tracks") is { } tracks)
        {
            foreach ((string name, Fields track) in tracks.Members())
                ReadTrack(clip, name, track);
        }
        file.Done();
        return clip;
    }

    private static Clip ReadFigureClip(Fields data)
    {
        // Kept in seconds beside the rounded ms, because pose times and the loop of the curves are
        // measured against it.
        float length = data.Number("length");
        int ms = Length("length", data, length * 1000);
        var clip = new Clip(ms, data.Flag("loop"))
        {
            IsForFigures = true,
            IsFree = data.Flag("free"),
            Marks = ReadMarks(data, 1000, ms),
        };
        foreach ((string name, List<(float, Vector3)> keys) in ReadPoses(data, length))
        {
            // A looping clip of 0.8 s with keys at 0 and 0.5 gets a closing key at 0.8 with the
            // first value; 0 adds none.
            var curve = new Curve(keys, CurveStyle.Through, clip.Loop ? length : 0);
            if (name == "move")
                clip.TrackOf("").Move = curve;
            else
                clip.TrackOf(name).Turn = curve;
        }
        data.Done();
        return clip;
    }

    /// <summary>The keys of each joint that the poses of a clip name.</summary>
    private static Dictionary<string, List<(float Time, Vector3 Value)>> ReadPoses(Fields data, float length)
    {
        var tracks = new Dictionary<string, List<(float Time, Vector3 Value)>>();
        float last = float.NegativeInfinity;
        Fields[] all = [.. data.Objects("keys")];
        // Gathered from all poses before any is read, so that a "legR" in the last pose already
        // splits a "leg" in the first.
        HashSet<string> names = [.. all.SelectMany(k => k.Keys())];
        foreach (Fields key in all)
        {
            float time = key.Number("at");
            if (time <= last || time < 0 || time > length)
                throw key.Wrong("at", "keys must follow each other in time, from 0 to the length of the clip");
            last = time;
            foreach (string name in key.Keys().Where(n => n != "at"))
            {
                Vector3 value = Value(key.Numbers(name) ?? throw key.Wrong(name, "angles are expected"));
                // "leg" stands for both legs. Once a clip also names one of them, each has keys of its own.
                string[] joints = names.Contains(name + "R") || names.Contains(name + "L") ? [name + "R", name + "L"] : [name];
                foreach (string joint in joints)
                    Add(joint, time, value);
            }
        }
        return tracks;

        void Add(string name, float time, Vector3 value)
        {
            if (!tracks.TryGetValue(name, out List<(float Time, Vector3 Value)>? keys))
                tracks[name] = keys = [];
            // Times rise strictly from pose to pose, so an equal time means the same pose: "leg"
            // 10 and "legR" 5 add up to 15 for legR, while legL keeps 10.
            if (keys.Count > 0 && keys[^1].Time == time)
                keys[^1] = (time, keys[^1].Value + value);
            else
                keys.Add((time, value));
        }
    }

    private static void ReadTrack(Clip clip, string name, Fields data)
    {
        CurveStyle course = data.Flag("line") ? CurveStyle.Even : CurveStyle.Eased;
        Clip.Track track = clip.TrackOf(name);
        // The least row is the time plus three values, or plus one where a single value will do.
        track.Move = Channel("move", 4, course);
        track.Turn = Channel("turn", 4, course);
        track.Scale = Channel("scale", 2, course);
        track.Fade = Channel("fade", 2, course);
        track.On = Channel("on", 2, CurveStyle.Stepped);
        data.Done();

        Curve? Channel(string channel, int least, CurveStyle style)
        {
            // Without rows the channel stays null, and ClipPlayer leaves that property of the
            // object alone.
            if (data.Rows(channel, least) is not { Length: > 0 } rows)
                return null;
            for (int i = 0; i < rows.Length; i++)
            {
                if (i > 0 && rows[i][0] <= rows[i - 1][0])
                    throw data.Wrong(channel, "keys must follow each other in time");
                if (rows[i].Length == 3)
                    throw data.Wrong(channel, "one value or three are expected after the time");
            }
            // The late key still shapes the curve: with keys at 800 and 1200, a clip of 1000 ms
            // ends halfway between them.
            if (rows[^1][0] > clip.Ms)
                data.Doubt(channel, $"it is cut off, because the clip ends after {clip.Ms} ms");
            // A single value fills all three axes, so a scale of 2 becomes (2, 2, 2). No loop
            // length is passed: the last key holds until the clip wraps.
            return new Curve([.. rows.Select(r => (r[0] / 1000, r.Length == 2 ? new Vector3(r[1]) : Value(r.AsSpan(1))))], style);
        }
    }

    /// <summary>In whole ms. A clip without a length would end before it begins.</summary>
    private static int Length(string key, Fields data, float ms) =>
        MathF.Round(ms) is >= 1 and <= LongestMs ? (int)MathF.Round(ms) : throw data.Wrong(key, "a length up to an hour is expected");

    private static ClipMark[] ReadMarks(Fields data, float toMs, int length)
    {
        // Sorted because ClipPlayer goes through marks by index and stops at the first one not yet
        // due. Marks of the same ms keep their order in the file.
        return [.. data.Tuples("marks", "at", "name").Select(mark =>
        {
            int ms = (int)MathF.Round(mark.Number("at") * toMs);
            return ms >= 0 && ms <= length ? new ClipMark(ms, mark.Text("name")) : throw mark.Wrong("at", "it lies outside of the clip");
        }).OrderBy(m => m.Ms)];
    }

    /// <summary>
    /// Missing values become 0, unlike a track's single value: the angle 30 alone gives (30, 0, 0).
    /// </summary>
    private static Vector3 Value(ReadOnlySpan<float> v) => new(v[0], v.Length > 1 ? v[1] : 0, v.Length > 2 ? v[2] : 0);
}
