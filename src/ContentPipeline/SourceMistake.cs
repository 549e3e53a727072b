namespace Frameward.ContentPipeline;

/// <summary>Something in a source of the content that would not load, or not as it was meant. With a warning it still packs, and the game goes on without it.</summary>
public readonly record struct SourceMistake(string File, int Line, string Field, string Text, bool IsWarning = false)
{
    public override string ToString() => $"{File}:{Line}: {(Field == "" ? "" : Field + ": ")}{Text}";
}
