namespace Frameward.ContentPipeline;

/// <summary>An error or warning in a content source file. Only errors prevent packing.</summary>
public readonly record struct ContentIssue(string File, int Line, string Field, string Text, bool IsWarning = false)
{
    public override string ToString() => $"{File}:{Line}: {(Field == "" ? "" : Field + ": ")}{Text}";
}
