/*
 * Edits one line of text at a caret and shows it through the label on the same object. Typed text
 * arrives in WhenTyped and editing keys in WhenKey, and both hand the new text and caret to Write,
 * which stores them and raises Changed. Adjust passes the text or the hint to the label, and Paint
 * draws the blinking caret at the position the label reports.
 */
namespace Frameward.Engine;

/// <summary>A line of text that the player writes. It appears in the <see cref="Label"/> of its object.</summary>
[Scripted]
public sealed class Field : Control
{
    private const float Blink = 1;

    private string text = "";
    /// <summary>
    /// Index into the text in char values, from 0 to its length; typed text goes in before the char
    /// at this index.
    /// </summary>
    private int caret;
    /// <summary>
    /// Start of the current blink cycle, reset by keys and on being chosen so that the caret shows
    /// at once.
    /// </summary>
    private double touched;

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
        get => text;
        // Write clamps the huge caret to the length, so it lands at the end. MaxLength limits
        // typing only, not this setter.
        set => Write(value ?? "", int.MaxValue);
    }

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        // Copies the fields directly, so Changed is not raised.
        var field = (Field)source;
        (Hint, MaxLength, text, caret) = (field.Hint, field.MaxLength, field.text, field.caret);
    }

    protected override void WhenCreated()
    {
        Label.Plain = true;
        Label.Indent = MathF.Max(Label.Indent, Label.Size / 2);
        base.WhenCreated();
        Unchosen.Add(() => Ended.Fire(text));
        Chosen.Add(() => touched = Clock.RealNow);
    }

    private Label Label => Object.GetOrAdd<Label>();

    internal override string Describe() => $"Field \"{text}\"";

    internal override void Adjust(ref Appearance appearance)
    {
        base.Adjust(ref appearance);
        ClipArea.Clip(ref appearance);
        Label label = Label;
        label.Text = text.Length == 0 && Ui.Chosen != this ? Hint : text;
        label.Faint = text.Length == 0;
        // The end of a long text stays in sight.
        label.Align = new(label.Wanted.X > Box.Extent.X ? 1 : 0, label.Align.Y);
    }

    internal override void Paint(Brush brush)
    {
        // The caret shows in the first half of each cycle: 0.3 after a key it is drawn, at 0.7 it
        // is not.
        if (Ui.Chosen != this || (Clock.RealNow - touched) % Blink > Blink / 2)
            return;
        Label label = Label;
        float x = label.PlaceOf(caret), y = Box.Low.Y + Box.Extent.Y / 2, half = label.Size * 0.55f;
        brush.Fill([new(x, y - half), new(x, y + half), new(x + 2, y + half), new(x + 2, y - half)], new(x + 1, y), label.Color, label.Color);
    }

    internal override void WhenTyped(string typed)
    {
        if (!Reacts)
            return;
        int room = MaxLength > 0 ? Math.Max(0, MaxLength - text.Length) : typed.Length;
        // Never keeps half of a surrogate pair: with room for 1 char and a two-char emoji typed,
        // nothing is inserted.
        if (room < typed.Length)
            typed = typed[..(room > 0 && char.IsHighSurrogate(typed[room - 1]) ? room - 1 : room)];
        Write(text.Insert(caret, typed), caret + typed.Length);
    }

    internal override bool WhenKey(Key key)
    {
        if (!Reacts)
            return false;
        touched = Clock.RealNow;
        switch (key)
        {
            case Key.Backspace when caret > 0:
                // After a two-char emoji at the start, the caret is 2 and Before is 0, so both
                // chars go.
                int before = Before;
                Write(text.Remove(before, caret - before), before);
                break;
            case Key.Delete when caret < text.Length:
                Write(text.Remove(caret, After - caret), caret);
                break;
            case Key.LeftArrow:
                caret = Before;
                break;
            case Key.RightArrow:
                caret = After;
                break;
            case Key.Home:
                caret = 0;
                break;
            case Key.End:
                caret = text.Length;
                break;
            case Key.Return or Key.KeypadEnter:
                Submitted.Fire(text);
                break;
            case Key.Escape:
                Ui.Chosen = null;
                break;
        }
        return true;
    }

    /// <summary>The places beside the caret. Some characters take two places of a text.</summary>
    private int Before => Math.Max(0, caret > 1 && char.IsSurrogatePair(text, caret - 2) ? caret - 2 : caret - 1);

    private int After => Math.Min(text.Length, caret < text.Length - 1 && char.IsSurrogatePair(text, caret) ? caret + 2 : caret + 1);

    private void Write(string value, int caret)
    {
        // The caret is set before the comparison, so it moves even if the text is unchanged, and
        // listeners of Changed find both up to date.
        this.caret = Math.Clamp(caret, 0, value.Length);
        if (value == text)
            return;
        text = value;
        Changed.Fire(value);
    }
}
