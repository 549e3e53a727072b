namespace Frameward.Engine;

/// <summary>A single-line text field. The <see cref="Label"/> on the same object displays the text.</summary>
[ScriptAccessible]
public sealed class TextField : Control
{
    private const float CaretBlinkSeconds = 1;

    private string _text = "";
    private int _caret;
    private double _blinkStartTime;

    /// <summary>The hint that is shown while the field is empty and not focused.</summary>
    public string Placeholder { get; set; } = "";

    /// <summary>The maximum number of characters, or 0 for no limit.</summary>
    public int MaxLength { get; set; }

    public Signal<string> Changed { get; } = new();

    /// <summary>Raised with the text when the field loses focus.</summary>
    public Signal<string> EditingEnded { get; } = new();

    /// <summary>Raised with the text when the player presses Return.</summary>
    public Signal<string> Submitted { get; } = new();

    /// <summary>The horizontal alignment of a text that fits into the field, from 0 (left) to 1 (right).</summary>
    internal float HorizontalAlignment { get; set; }

    public string Text
    {
        get => _text;
        set => SetText(value ?? "", int.MaxValue);
    }

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        var field = (TextField)source;
        (Placeholder, MaxLength, HorizontalAlignment) = (field.Placeholder, field.MaxLength, field.HorizontalAlignment);
        (_text, _caret) = (field._text, field._caret);
    }

    protected override void OnCreate()
    {
        Label.IsPlainText = true;
        Label.HorizontalPadding = MathF.Max(Label.HorizontalPadding, Label.Size / 2);
        base.OnCreate();
        FocusLost.Add(() => EditingEnded.Emit(_text));
        FocusGained.Add(() => _blinkStartTime = Clock.RealTime);
    }

    private Label Label => SceneObject.GetOrAdd<Label>();

    internal override string Describe() => $"Field \"{_text}\"";

    internal override void ModifyDrawState(ref UiDrawState state)
    {
        base.ModifyDrawState(ref state);
        ClipArea.Clip(ref state);
        Label label = Label;
        label.Text = _text.Length == 0 && Ui.FocusedControl != this ? Placeholder : _text;
        label.IsPlaceholder = _text.Length == 0;
        label.Alignment = new(label.PreferredSize.X > Box.ActualSize.X ? GetAlignmentThatShowsCaret(label) : HorizontalAlignment, label.Alignment.Y);
    }

    /// <summary>Returns the alignment at which the caret is as far across the field as it is across the text. Shows the start of a long hint.</summary>
    private float GetAlignmentThatShowsCaret(Label label)
    {
        float start = label.GetCharacterX(0), width = label.GetCharacterX(_text.Length) - start;
        return width > 0 ? (label.GetCharacterX(_caret) - start) / width : 0;
    }

    internal override void Draw(ShapeRenderer renderer)
    {
        if (Ui.FocusedControl != this || (Clock.RealTime - _blinkStartTime) % CaretBlinkSeconds > CaretBlinkSeconds / 2)
            return;
        Label label = Label;
        float x = label.GetCharacterX(_caret), y = Box.BottomLeft.Y + Box.ActualSize.Y / 2, half = label.Size * 0.55f;
        renderer.DrawPolygon([new(x, y - half), new(x, y + half), new(x + 2, y + half), new(x + 2, y - half)], new(x + 1, y), label.Color, label.Color);
    }

    internal override void OnTextInput(string typed)
    {
        if (!CanInteract)
            return;
        int remainingLength = MaxLength > 0 ? Math.Max(0, MaxLength - _text.Length) : typed.Length;
        if (remainingLength < typed.Length)
            typed = typed[..(remainingLength > 0 && char.IsHighSurrogate(typed[remainingLength - 1]) ? remainingLength - 1 : remainingLength)];
        SetText(_text.Insert(_caret, typed), _caret + typed.Length);
    }

    /// <summary>Repeats the effect of a held key, such as Backspace. A held Return key submits the text only once.</summary>
    internal void OnKeyRepeated(Key key)
    {
        if (key is not (Key.Return or Key.KeypadEnter))
            OnKeyPressed(key);
    }

    internal override bool OnKeyPressed(Key key)
    {
        if (!CanInteract)
            return false;
        _blinkStartTime = Clock.RealTime;
        switch (key)
        {
            case Key.Backspace:
                int previousCaret = PreviousCharacterPosition;
                SetText(_text.Remove(previousCaret, _caret - previousCaret), previousCaret);
                break;
            case Key.Delete:
                SetText(_text.Remove(_caret, NextCharacterPosition - _caret), _caret);
                break;
            case Key.LeftArrow:
                _caret = PreviousCharacterPosition;
                break;
            case Key.RightArrow:
                _caret = NextCharacterPosition;
                break;
            case Key.Home:
                _caret = 0;
                break;
            case Key.End:
                _caret = _text.Length;
                break;
            case Key.Return or Key.KeypadEnter:
                bool isSubmitHandled = Submitted.Count > 0;
                Submitted.Emit(_text);
                return isSubmitHandled;
            case Key.Escape:
                Ui.FocusedControl = null;
                break;
            default:
                return key is >= Key.Space and < Key.Delete or >= Key.Keypad0 and <= Key.KeypadEquals; // the field receives the text through OnTextInput
        }
        return true;
    }

    /// <summary>The start of the previous character, which can consist of two <c>char</c> values.</summary>
    private int PreviousCharacterPosition => Math.Max(0, _caret > 1 && char.IsSurrogatePair(_text, _caret - 2) ? _caret - 2 : _caret - 1);

    private int NextCharacterPosition => Math.Min(_text.Length, _caret < _text.Length - 1 && char.IsSurrogatePair(_text, _caret) ? _caret + 2 : _caret + 1);

    private void SetText(string value, int caret)
    {
        _caret = Math.Clamp(caret, 0, value.Length);
        if (value == _text)
            return;
        _text = value;
        Changed.Emit(value);
    }
}
