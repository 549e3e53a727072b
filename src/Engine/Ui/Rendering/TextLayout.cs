using System.Globalization;

namespace Frameward.Engine;

/// <summary>A part of a line in which all characters have the same style.</summary>
internal struct TextRun
{
    /// <summary>The start index and length of the run in the source text, which still contains the tags.</summary>
    public int Start, Length;
    public float Size;
    public Color? Color;
    public bool Bold;
    public string? Link;

    /// <summary>The x position and width of the run, and the total width of its line.</summary>
    public float X, Width, LineWidth;

    /// <summary>The distance from the top of the text to the centre of the line.</summary>
    public float CenterY;
}

/// <summary>Splits text with tags into runs and arranges them in lines.</summary>
internal sealed class TextLayout
{
    private const float LineHeight = 1.2f;

    private static readonly List<TextRun> _styleStack = [];

    private readonly List<TextRun> _styledRuns = [];
    private string _text = "";
    private float _size, _maxWidth;
    private bool _isPlainText;
    private Typeface _typeface;
    private IWindow? _window;

    public List<TextRun> Runs { get; } = [];
    public Vec2 Size { get; private set; }

    public void Update(string text, float size, Typeface typeface, float width, bool isPlainText)
    {
        if (ReferenceEquals(text, _text) && size == _size && typeface == _typeface && width.Equals(_maxWidth) && isPlainText == _isPlainText
            && _window == MainLoop.Window)
            return;
        (_text, _size, _typeface, _maxWidth, _isPlainText, _window) = (text, size, typeface, width, isPlainText, MainLoop.Window);
        _styledRuns.Clear();
        Runs.Clear();
        ParseTags();
        BreakLines();
    }

    /// <summary>Splits the text where its style changes.</summary>
    private void ParseTags()
    {
        var current = new TextRun { Size = _size };
        _styleStack.Clear();
        int start = 0;
        for (int i = 0; i < _text.Length && !_isPlainText; i++)
        {
            if (_text[i] != '<' || _text.IndexOf('>', i) is var end && end < 0)
                continue;
            ReadOnlySpan<char> tag = _text.AsSpan(i + 1, end - i - 1);
            TextRun next = current;
            if (tag.StartsWith('/'))
            {
                if (_styleStack.Count == 0 || tag[1..] is not ("color" or "size" or "b" or "link"))
                    continue;
                next = _styleStack[^1];
                _styleStack.RemoveAt(_styleStack.Count - 1);
            }
            else
            {
                if (!TryApplyTag(tag, ref next))
                    continue;
                _styleStack.Add(current);
            }
            AddStyledRun(current, start, i);
            current = next;
            i = end;
            start = end + 1;
        }
        AddStyledRun(current, start, _text.Length);
    }

    private void AddStyledRun(TextRun style, int start, int end)
    {
        if (end <= start)
            return;
        (style.Start, style.Length) = (start, end - start);
        _styledRuns.Add(style);
    }

    private bool TryApplyTag(ReadOnlySpan<char> tag, ref TextRun style)
    {
        if (tag is "b")
        {
            style.Bold = true;
            return true;
        }
        int equals = tag.IndexOf('=');
        if (equals < 0)
            return false;
        ReadOnlySpan<char> value = tag[(equals + 1)..].Trim('"');
        switch (tag[..equals])
        {
            case "color" when Color.TryParse(value.ToString(), out Color tint):
                style.Color = tint;
                return true;
            case "size" when value.EndsWith('%') && float.TryParse(value[..^1], CultureInfo.InvariantCulture, out float percent) && percent is > 0 and < 10000:
                style.Size = _size * percent / 100;
                return true;
            case "size" when float.TryParse(value, CultureInfo.InvariantCulture, out float number) && number is > 0 and < 10000:
                style.Size = number;
                return true;
            case "link":
                style.Link = value.ToString();
                return true;
            default:
                return false;
        }
    }

    /// <summary>Splits the text runs into lines at line breaks, and wraps lines that exceed the maximum width.</summary>
    private void BreakLines()
    {
        float x = 0, y = 0, widest = 0;
        int lineStart = 0, from = 0;
        for (int i = 0; i < _styledRuns.Count;)
        {
            TextRun style = _styledRuns[i];
            int end = style.Start + style.Length;
            from = Math.Max(from, style.Start);
            if (from >= end)
            {
                i++;
                continue;
            }
            int paragraphEnd = _text.IndexOf('\n', from, end - from) is var line and >= 0 ? line : end;
            int lineEnd = FindLineEnd(from, paragraphEnd, style.Size, x);
            if (lineEnd == from && lineEnd < paragraphEnd && _text[from] != ' ' && FindLastBreakOpportunity(lineStart) is { } word)
            {
                // Move the whole word to the next line, including any letters that are already on this line.
                x = TruncateLineAndGetWidth(word);
                EndLine();
                from = _text[word] == ' ' ? word + 1 : word;
                while (_styledRuns[i].Start > from)
                    i--;
                continue;
            }
            if (lineEnd > from || lineEnd == paragraphEnd)
            {
                TextRun run = style;
                (run.Start, run.Length, run.X) = (from, lineEnd - from, x);
                run.Width = MeasureWidth(from, lineEnd, style.Size);
                x += run.Width;
                Runs.Add(run);
            }
            from = lineEnd;
            if (lineEnd < paragraphEnd || paragraphEnd < end)
            {
                EndLine();
                // Skip the space or line break at the end of the line.
                if (from < end && _text[from] is ' ' or '\n')
                    from++;
            }
        }
        EndLine();
        Size = new(widest, y);

        void EndLine()
        {
            float height = lineStart == Runs.Count ? _size : 0;
            for (int i = lineStart; i < Runs.Count; i++)
                height = MathF.Max(height, Runs[i].Size);
            height *= LineHeight;
            foreach (ref TextRun run in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Runs)[lineStart..])
                (run.LineWidth, run.CenterY) = (x, y + height / 2);
            widest = MathF.Max(widest, x);
            y += height;
            x = 0;
            lineStart = Runs.Count;
        }
    }

    /// <summary>Returns the last position at which the current line can be broken, or null if there is none.</summary>
    private int? FindLastBreakOpportunity(int lineStart)
    {
        for (int i = Runs.Count - 1; i >= lineStart; i--)
        {
            for (int at = Runs[i].Start + Runs[i].Length - 1; at >= Runs[i].Start; at--)
            {
                if (_text[at] == ' ' && at > Runs[lineStart].Start)
                    return at;
                if (IsWide(_text[at]))
                    return at + 1;
            }
        }
        return null;
    }

    /// <summary>Removes the text from the given position to the end of the line. Returns the new width of the line.</summary>
    private float TruncateLineAndGetWidth(int from)
    {
        while (Runs[^1].Start >= from)
            Runs.RemoveAt(Runs.Count - 1);
        TextRun last = Runs[^1];
        last.Length = Math.Min(last.Length, from - last.Start);
        last.Width = MeasureWidth(last.Start, last.Start + last.Length, last.Size);
        Runs[^1] = last;
        return last.X + last.Width;
    }

    /// <summary>Returns the end index of the text that fits on the current line. Words are only split if they are longer than a whole line.</summary>
    private int FindLineEnd(int from, int end, float size, float x)
    {
        if (float.IsNaN(_maxWidth) || x + MeasureWidth(from, end, size) <= _maxWidth + 0.01f)
            return end;
        int lastBreak = -1, i = from;
        for (float right = x; i < end; i++)
        {
            right += MeasureWidth(i, i + 1, size);
            if (right > _maxWidth + 0.01f && _text[i] != ' ')
                break;
            if (_text[i] == ' ')
                lastBreak = i;
            else if (IsWide(_text[i]))
                lastBreak = i + 1;
        }
        if (i == end)
            return end;
        if (lastBreak >= from)
            return lastBreak;
        return x > 0 ? from : Math.Max(i, from + 1);
    }

    public float MeasureWidth(int from, int end, float size)
    {
        if (_window != null)
            return _window.MeasureText(_text.AsSpan(from, end - from), size, _typeface);
        float sum = 0;
        for (int i = from; i < end; i++)
            sum += IsWide(_text[i]) ? 1 : 0.55f;
        return sum * size;
    }

    /// <summary>Returns whether a character is Chinese, Japanese or Korean. These characters are full-width, and a line can break after any of them.</summary>
    private static bool IsWide(char c) => c is >= '\u1100' and <= '\u11FF' or >= '\u2E80' and <= '\uA4CF' or >= '\uAC00' and <= '\uD7A3'
        or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFF60';
}
