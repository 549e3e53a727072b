namespace Frameward.Engine;

/// <summary>The marks in the texts of labels, for those who check texts without showing them.</summary>
public static class TextMarks
{
    /// <summary>The first mark that would be shown as it is written, such as a misspelt one; null without one.</summary>
    public static string? FindUnread(string text) => TextLayout.FindUnread(text);
}
