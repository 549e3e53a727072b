/*
 * Edits one line of text with a caret, which is an index into the string's UTF-16 units. Typed
 * text, deletions and assignments to Text all go through Write, which keeps the caret in range and
 * fires Changed only if the text differs. Adjust copies the text or the hint into the label, and
 * Paint then draws the blinking caret over it. Caret steps and length cuts avoid splitting
 * surrogate pairs.
 */
namespace Frameward.Engine;

/// <summary>A line of text that the player writes. It appears in the <see cref="Label"/> of its object.</summary>
[Scripted]
public sealed class Field : Control
{
    private const float Blink = 1;

    private string _text = "";
    private int _caret;
    /// <summary>
    /// Start of the current blink cycle, reset when the field is chosen or handles a key, so that
    /// the caret shows at once.
    /// </summary>
    private double _touched;

    /// <summary>Shown faintly as long as nothing is written.</summary>
    public string Hint { get; set; } = "";

    /// <summary>0: as long as you like.</summary>
    public int MaxLength { get; set; }

    public Signal<string> Changed { get; } = new();

    /// <summary>The player has turned to something else.</summary>
    public Signal<string> Ended { get; } = new();

    /// <summary>The player pressed Return.</summary>
    public Signal<string> Submitted { get; } = new();

    public string Text
    {
        get => _text;
        // The oversized caret is clamped by Write to the end of the new text. MaxLength is not
        // applied here, just to typed text.
        set => Write(value ?? "", int.MaxValue);
    }

    /// <summary>
    /// Assigns the text directly, so copying does not fire Changed.
    /// </summary>
    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        var field = (Field)source;
        (Hint, MaxLength, _text, _caret) = (field.Hint, field.MaxLength, field._text, field._caret);
    }

    protected override void WhenCreated()
    {
        Label.Plain = true;
        Label.Indent = MathF.Max(Label.Indent, Label.Size / 2);
        base.WhenCreated();
        Unchosen.Add(() => Ended.Fire(_text));
        Chosen.Add(() => _touched = Clock.RealNow);
    }

    private Label Label => Object.GetOrAdd<Label>();

    internal override string Describe() => $"Field \"{_text}\"";

    internal override void Adjust(ref Appearance appearance)
    {
        base.Adjust(ref appearance);
        ClipArea.Clip(ref appearance);
        Label label = Label;
        // The hint gives way as soon as the field is chosen, even while the text is still empty.
        label.Text = _text.Length == 0 && Ui.Chosen != this ? Hint : _text;
        label.Faint = _text.Length == 0;
        // The end of a long text stays in sight.
        label.Align = new(label.Wanted.X > Box.Extent.X ? 1 : 0, label.Align.Y);
    }

    internal override void Paint(Brush brush)
    {
        // The caret shows in the first half of each cycle: 1.3 after the last reset leaves 0.3 and
        // is drawn, 1.7 leaves 0.7 and is not.
        if (Ui.Chosen != this || (Clock.RealNow - _touched) % Blink > Blink / 2)
            return;
        Label label = Label;
        float x = label.PlaceOf(_caret), y = Box.Low.Y + Box.Extent.Y / 2, half = label.Size * 0.55f;
        brush.Fill([new(x, y - half), new(x, y + half), new(x + 2, y + half), new(x + 2, y - half)], new(x + 1, y), label.Color, label.Color);
    }

    internal override void WhenTyped(string typed)
    {
        if (!Reacts)
            return;
        int room = MaxLength > 0 ? Math.Max(0, MaxLength - _text.Length) : typed.Length;
        // Cuts the input to the free room, and one unit shorter if the cut would split a surrogate
        // pair. With MaxLength 5 and four units written, room is 1, so a two-unit emoji is dropped
        // whole.
        if (room < typed.Length)
            typed = typed[..(room > 0 && char.IsHighSurrogate(typed[room - 1]) ? room - 1 : room)];
        Write(_text.Insert(_caret, typed), _caret + typed.Length);
    }

    internal override bool WhenKey(Key key)
    {
        if (!Reacts)
            return false;
        _touched = Clock.RealNow;
        switch (key)
        {
            case Key.Backspace when _caret > 0:
                int before = Before;
                Write(_text.Remove(before, _caret - before), before);
                break;
            case Key.Delete when _caret < _text.Length:
                Write(_text.Remove(_caret, After - _caret), _caret);
                break;
            case Key.LeftArrow:
                _caret = Before;
                break;
            case Key.RightArrow:
                _caret = After;
                break;
            case Key.Home:
                _caret = 0;
                break;
            case Key.End:
                _caret = _text.Length;
                break;
            case Key.Return or Key.KeypadEnter:
                Submitted.Fire(_text);
                break;
            case Key.Escape:
                Ui.Chosen = null;
                break;
        }
        // Keys without a case, or with nothing to delete, also count as handled while the field
        // reacts.
        return true;
    }

    /// <summary>The places beside the caret. Some characters take two places of a text.</summary>
    private int Before => Math.Max(0, _caret > 1 && char.IsSurrogatePair(_text, _caret - 2) ? _caret - 2 : _caret - 1);

    /// <summary>
    /// In a text of "a" plus a two-unit emoji, caret 1 moves to 3, and Before leads from 3 back to
    /// 1. At the ends both stay put.
    /// </summary>
    private int After => Math.Min(_text.Length, _caret < _text.Length - 1 && char.IsSurrogatePair(_text, _caret) ? _caret + 2 : _caret + 1);

    private void Write(string value, int caret)
    {
        // Set before the comparison, so the caret moves even if the text is unchanged, and Changed
        // handlers find both fields up to date.
        _caret = Math.Clamp(caret, 0, value.Length);
        if (value == _text)
            return;
        _text = value;
        Changed.Fire(value);
    }
}
