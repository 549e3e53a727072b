namespace Frameward.Engine;

/// <summary>An object that a scene file names.</summary>
/// <param name="Path">Its name, after those of the objects around it.</param>
/// <param name="Use">The file that it is made from, if any.</param>
/// <param name="Clip">What it plays, and so moves the objects below it.</param>
/// <param name="IsOpen">It has parts that the file does not name.</param>
/// <param name="Added">Its components, with their settings.</param>
public sealed record StageObject(string Path, string Use, string Clip, bool IsOpen, IReadOnlyList<Fields> Added, string Place)
{
    /// <summary>Whether a clip that plays here may find something to move under a name. An empty one is the object itself.</summary>
    public bool MayHave(string part, IEnumerable<StageObject> all)
    {
        string path = $"{Path}/{part}";
        return IsOpen || part == "" || all.Any(one => one.Path == path || one.IsOpen && IsAbove(one) && path.StartsWith(one.Path + "/", StringComparison.Ordinal));
    }

    public bool IsAbove(StageObject other) => other.Path.StartsWith(Path + "/", StringComparison.Ordinal);
}
