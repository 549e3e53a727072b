namespace Frameward.Engine;

/// <summary>A scrollable view of its first child. The player can scroll by dragging or with the mouse wheel.</summary>
[ScriptAccessible]
public sealed class ScrollArea : UiComponent
{
    private const float WheelStep = 60;

    /// <summary>The time after the last movement of the pointer from which releasing it no longer starts inertial scrolling.</summary>
    private const double MaxReleaseDelaySeconds = 0.1;

    private Vec2 _offset, _velocity;
    private double _lastDragTime;
    private bool _isHeld;

    /// <summary>The scroll position in canvas units, with y down. (0, 0) is the top left corner of the content.</summary>
    public Vec2 Offset
    {
        get => _offset;
        set
        {
            Content?.UpdateLayout();
            ScrollTo(value);
        }
    }

    public Signal<Vec2> Changed { get; } = new();

    /// <summary>Stops the inertial scrolling after a drag.</summary>
    public void StopScrolling() => _velocity = Vec2.Zero;

    internal override bool IsHitTarget => true;

    internal override bool ReceivesPointerEvents => true;

    internal override int DragStartMode => 1;

    private LayoutBox? Content => SceneObject.Children.Count > 0 ? SceneObject.Children[0].Get<LayoutBox>() : null;

    /// <summary>Clips the content. Also updates its position, because the size of the content or of the area may have changed.</summary>
    internal override void ModifyDrawState(ref UiDrawState state)
    {
        ClipArea.Clip(ref state);
        Box.ArrangeChildren();
        ScrollTo(_offset);
    }

    internal override void OnPointerEvent(PointerEventType gesture, in Pointer pointer)
    {
        _isHeld = gesture is PointerEventType.Down or PointerEventType.DragBegan or PointerEventType.Drag or PointerEventType.HoldBegan
            or PointerEventType.Held;
        if (gesture == PointerEventType.DragEnded && Clock.RealTime - _lastDragTime > MaxReleaseDelaySeconds)
            _velocity = Vec2.Zero;
        if (gesture is not (PointerEventType.DragBegan or PointerEventType.Drag))
            return;
        _lastDragTime = Clock.RealTime;
        Vec2 delta = pointer.Delta / MathF.Max(Box.UpdateLayout().Scale, 0.001f);
        delta = new(-delta.X, delta.Y);
        _velocity = Clock.RealDeltaTime > 0 ? Vec2.Lerp(_velocity, delta / Clock.RealDeltaTime, 0.5f) : Vec2.Zero;
        Offset += delta;
    }

    internal void ScrollByWheel(Vec2 notches) => Offset += new Vec2(-notches.X, -notches.Y) * WheelStep;

    /// <summary>Applies inertia after a drag, so that the content continues to scroll and gradually slows down.</summary>
    protected override void OnUpdate()
    {
        if (_isHeld || _velocity == Vec2.Zero)
            return;
        Offset += _velocity * Clock.RealDeltaTime;
        _velocity *= MathF.Exp(-5 * Clock.RealDeltaTime);
        if (_velocity.Length < 10)
            _velocity = Vec2.Zero;
    }

    /// <summary>Limits the offset and moves the content there. The layout of the content must be up to date.</summary>
    private void ScrollTo(Vec2 offset)
    {
        if (Content is not { } content)
            return;
        Vec2 overflow = content.ActualSize - Box.ActualSize;
        offset = new(Math.Clamp(offset.X, 0, MathF.Max(0, overflow.X)), Math.Clamp(offset.Y, 0, MathF.Max(0, overflow.Y)));
        // If the layout places the top left corner of large content outside the area, for example because the content is centred, move the corner into the area.
        Vec2 low = content.PivotPosition - content.Offset + content.BottomLeft - Box.BottomLeft;
        content.SceneObject.Position = new(MathF.Max(0, -low.X) - offset.X, offset.Y - MathF.Max(0, low.Y + overflow.Y), 0);
        if (offset == _offset)
            return;
        _offset = offset;
        Changed.Emit(offset);
    }
}

/// <summary>A scrollable list that reuses its row objects while the player scrolls. Its first child is the row template.</summary>
[ScriptAccessible]
public sealed class ScrollList : UiComponent
{
    private readonly List<(SceneObject Row, int Index)> _rows = [];
    private SceneObject? _rowTemplate, _content;
    private Action<SceneObject, int>? _fillRow;
    private Vec2 _viewSize;
    private int _count;

    public float Spacing { get; set; }

    /// <summary>The number of columns. If greater than 1, the items are laid out in a grid, one per cell.</summary>
    public int Columns { get; set; } = 1;

    private ScrollArea ScrollArea => SceneObject.GetOrAdd<ScrollArea>();

    /// <summary>
    /// Sets the number of items and scrolls to the top. <paramref name="fillRow"/> receives a row object and an item index whenever an item becomes visible.
    /// Row objects are reused, so remove the listeners of the previous item before you add new ones.
    /// </summary>
    public void Show(int count, Action<SceneObject, int> fillRow)
    {
        if (!EnsureContent())
            return;
        (_count, _fillRow) = (Math.Max(count, 0), fillRow);
        ScrollArea.StopScrolling();
        ScrollArea.Offset = Vec2.Zero;
        Refresh();
    }

    /// <summary>Updates a row if it is visible, or all visible rows if the index is -1.</summary>
    public void Refresh(int index = -1)
    {
        for (int i = 0; i < _rows.Count; i++)
        {
            if (index < 0 || _rows[i].Index == index)
                _rows[i] = (_rows[i].Row, -1);
        }
        UpdateRows();
    }

    /// <summary>Scrolls a row to the top of the view.</summary>
    public void ScrollTo(int index)
    {
        UpdateRows();
        ScrollArea.Offset = new(0, index / Math.Max(Columns, 1) * ItemStride.Y);
    }

    public override void CopyFrom(Component source)
    {
        var list = (ScrollList)source;
        (Spacing, Columns) = (list.Spacing, list.Columns);
        // Destroy the copied rows, so that the row template is the first child again.
        if (list._content.Exists())
            SceneObject.Find(list._content.Name)?.DestroyNow();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        EnsureContent();
    }

    /// <summary>Updates the visible rows if the list has been resized. Called whenever the canvas updates its layout.</summary>
    internal override void ModifyDrawState(ref UiDrawState state)
    {
        if (Box.ActualSize != _viewSize)
            UpdateRows();
    }

    private Vec2 ItemStride => _rowTemplate!.Get<LayoutBox>()!.GetDesiredSize(float.NaN) + new Vec2(Spacing, Spacing);

    private bool EnsureContent()
    {
        if (_content.Exists())
            return true;
        if (SceneObject.Children.Count == 0 || SceneObject.Children[0].Get<LayoutBox>() == null)
        {
            Log.Error($"\"{SceneObject.Name}\" has no child that can be used as the template for rows.");
            return false;
        }
        _rowTemplate = SceneObject.Children[0];
        _rowTemplate.Active = false;
        _content = new SceneObject("Rows", SceneObject);
        _content.SetParent(SceneObject, index: 0);
        LayoutBox box = _content.Add<LayoutBox>();
        (box.Anchor, box.Insets) = (new(0, 1), new Insets(0, null, 0, 0));
        ScrollArea.Changed.Add(_ => UpdateRows());
        return true;
    }

    private void UpdateRows()
    {
        if (_fillRow == null || !_content.Exists())
            return;
        Box.UpdateLayout();
        _viewSize = Box.ActualSize;
        int columns = Math.Max(Columns, 1), lines = (_count + columns - 1) / columns;
        Vec2 stride = ItemStride;
        _content.Get<LayoutBox>()!.Size = new(_viewSize.X, MathF.Max(0, lines * stride.Y - Spacing));
        int visibleCount = Math.Min(_count, ((int)(_viewSize.Y / stride.Y) + 2) * columns);
        int first = Math.Clamp((int)(ScrollArea.Offset.Y / stride.Y) * columns, 0, Math.Max(0, _count - 1));
        while (_rows.Count < visibleCount)
            _rows.Add((_rowTemplate!.Clone(_content), -1));
        for (int i = 0; i < _rows.Count; i++)
        {
            // Assign the row objects in round-robin order, so that visible items keep their row objects while the player scrolls.
            int index = first + (i - first % _rows.Count + _rows.Count) % _rows.Count;
            SceneObject row = _rows[i].Row;
            row.Active = index < Math.Min(_count, first + visibleCount);
            if (!row.Active || _rows[i].Index == index)
                continue;
            LayoutBox box = row.Get<LayoutBox>()!;
            (box.Anchor, box.Pivot, box.Offset) = (new(0, 1), new(0, 1), new(index % columns * stride.X, -(index / columns) * stride.Y));
            row.Name = $"Row{index}";
            _rows[i] = (row, index);
            FillRow(row, index);
        }
    }

    /// <summary>Fills a row. Exceptions are caught and logged, so that one broken row does not prevent the rest of the UI from being drawn.</summary>
    private void FillRow(SceneObject row, int index)
    {
        try
        {
            _fillRow!(row, index);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"Row {index} of {SceneObject.Name}");
        }
    }
}
