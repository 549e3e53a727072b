namespace Frameward.ContentPipeline;

/// <summary>An error or a warning in a source file of the content. Content that causes only warnings can be packed and played.</summary>
public readonly record struct ContentError(string File, int Line, string Field, string Text, bool IsWarning = false)
{
    public override string ToString() => $"{File}:{Line}: {(Field == "" ? "" : Field + ": ")}{Text}";
}
