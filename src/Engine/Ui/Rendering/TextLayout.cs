using System.Globalization;

namespace Frameward.Engine;

/// <summary>A stretch of text in one style on one line.</summary>
internal struct TextRun
{
    /// <summary>The stretch of the whole text, marks counted.</summary>
    public int Start, Length;
    public float Size;
    public Color? Color;
    public bool Bold;
    public string? Link;

    /// <summary>Where it begins on its line, and how long it and its line are.</summary>
    public float X, Width, LineWidth;

    /// <summary>From the top of the text to the middle of its line.</summary>
    public float CenterY;
}

/// <summary>Cuts a text with marks into runs and gives each its place. Nothing is done again while nothing changes.</summary>
internal sealed class TextLayout
{
    private const float LineHeight = 1.2f;

    private static readonly List<TextRun> _outer = [];

    private readonly List<TextRun> _styles = [];
    private string _text = "";
    private float _size, _width;
    private bool _plain;
    private Typeface _face;
    private IWindow? _viewer;

    public List<TextRun> Runs { get; } = [];
    public Vec2 Size { get; private set; }

    public void Update(string text, float size, Typeface face, float width, bool plain)
    {
        if (ReferenceEquals(text, _text) && size == _size && face == _face && width.Equals(_width) && plain == _plain && _viewer == MainLoop.Window)
            return;
        (_text, _size, _face, _width, _plain, _viewer) = (text, size, face, width, plain, MainLoop.Window);
        _styles.Clear();
        Runs.Clear();
        ParseTags();
        BreakLines();
    }

    /// <summary>Cuts the text where its style changes.</summary>
    private void ParseTags()
    {
        var now = new TextRun { Size = _size };
        _outer.Clear();
        int start = 0;
        for (int i = 0; i < _text.Length && !_plain; i++)
        {
            if (_text[i] != '<' || _text.IndexOf('>', i) is var end && end < 0)
                continue;
            ReadOnlySpan<char> mark = _text.AsSpan(i + 1, end - i - 1);
            TextRun next = now;
            if (mark.StartsWith('/'))
            {
                if (_outer.Count == 0 || mark[1..] is not ("color" or "size" or "b" or "link"))
                    continue;
                next = _outer[^1];
                _outer.RemoveAt(_outer.Count - 1);
            }
            else
            {
                if (!Apply(mark, ref next))
                    continue;
                _outer.Add(now);
            }
            AddRun(now, start, i);
            now = next;
            i = end;
            start = end + 1;
        }
        AddRun(now, start, _text.Length);
    }

    private void AddRun(TextRun style, int start, int end)
    {
        if (end <= start)
            return;
        (style.Start, style.Length) = (start, end - start);
        _styles.Add(style);
    }

    private bool Apply(ReadOnlySpan<char> mark, ref TextRun style)
    {
        if (mark is "b")
        {
            style.Bold = true;
            return true;
        }
        int equals = mark.IndexOf('=');
        if (equals < 0)
            return false;
        ReadOnlySpan<char> value = mark[(equals + 1)..].Trim('"');
        switch (mark[..equals])
        {
            case "color" when Color.TryParse(value.ToString(), out Color tint):
                style.Color = tint;
                return true;
            case "size" when value.EndsWith('%') && float.TryParse(value[..^1], CultureInfo.InvariantCulture, out float share) && share is > 0 and < 10000:
                style.Size = _size * share / 100;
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

    /// <summary>Puts the runs one behind the other and begins a new line where the text or the width asks for one.</summary>
    private void BreakLines()
    {
        float x = 0, down = 0, widest = 0;
        int lineStart = 0, from = 0;
        for (int i = 0; i < _styles.Count;)
        {
            TextRun style = _styles[i];
            int end = style.Start + style.Length;
            from = Math.Max(from, style.Start);
            if (from >= end)
            {
                i++;
                continue;
            }
            int stop = _text.IndexOf('\n', from, end - from) is var line and >= 0 ? line : end;
            int fit = GetFittingEnd(from, stop, style.Size, x);
            if (fit == from && fit < stop && _text[from] != ' ' && FindWord(lineStart) is { } word)
            {
                // It began in another style, and goes to the next line as a whole.
                x = RemoveRuns(word);
                EndLine();
                from = _text[word] == ' ' ? word + 1 : word;
                while (_styles[i].Start > from)
                    i--;
                continue;
            }
            if (fit > from || fit == stop)
            {
                TextRun run = style;
                (run.Start, run.Length, run.X) = (from, fit - from, x);
                run.Width = Measure(from, fit, style.Size);
                x += run.Width;
                Runs.Add(run);
            }
            from = fit;
            if (fit < stop || stop < end)
            {
                EndLine();
                // The blank or line end at which the line broke is not shown.
                if (from < end && _text[from] is ' ' or '\n')
                    from++;
            }
        }
        EndLine();
        Size = new(widest, down);

        void EndLine()
        {
            float height = lineStart == Runs.Count ? _size : 0;
            for (int i = lineStart; i < Runs.Count; i++)
                height = MathF.Max(height, Runs[i].Size);
            height *= LineHeight;
            foreach (ref TextRun run in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Runs)[lineStart..])
                (run.LineWidth, run.CenterY) = (x, down + height / 2);
            widest = MathF.Max(widest, x);
            down += height;
            x = 0;
            lineStart = Runs.Count;
        }
    }

    /// <summary>Where the line may break before its last word; null when there is nothing else on it.</summary>
    private int? FindWord(int lineStart)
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

    /// <summary>Takes back what was placed from there on, and answers how long the line is without it.</summary>
    private float RemoveRuns(int from)
    {
        while (Runs[^1].Start >= from)
            Runs.RemoveAt(Runs.Count - 1);
        TextRun last = Runs[^1];
        last.Length = Math.Min(last.Length, from - last.Start);
        last.Width = Measure(last.Start, last.Start + last.Length, last.Size);
        Runs[^1] = last;
        return last.X + last.Width;
    }

    /// <summary>Up to where the text fits on the line: whole words, or as many characters as possible when not even one word has room.</summary>
    private int GetFittingEnd(int from, int end, float size, float x)
    {
        if (float.IsNaN(_width) || x + Measure(from, end, size) <= _width + 0.01f)
            return end;
        int lastBreak = -1, i = from;
        for (float right = x; i < end; i++)
        {
            right += Measure(i, i + 1, size);
            if (right > _width + 0.01f && _text[i] != ' ')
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

    public float Measure(int from, int end, float size)
    {
        if (_viewer != null)
            return _viewer.MeasureText(_text.AsSpan(from, end - from), size, _face);
        float sum = 0;
        for (int i = from; i < end; i++)
            sum += IsWide(_text[i]) ? 1 : 0.55f;
        return sum * size;
    }

    /// <summary>Chinese, Japanese and Korean characters are as wide as high, and a line may break after each.</summary>
    private static bool IsWide(char c) => c is >= '\u1100' and <= '\u11FF' or >= '\u2E80' and <= '\uA4CF' or >= '\uAC00' and <= '\uD7A3'
        or >= '\uF900' and <= '\uFAFF' or >= '\uFF00' and <= '\uFF60';
}
