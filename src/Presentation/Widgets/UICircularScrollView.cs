namespace Frameward.Presentation.Widgets;

/// <summary>A scrolling list that reuses its items. The first child is the template for all items. Entries are numbered from 1.</summary>
public class UICircularScrollView : Component, ICallbackHolder
{
    /// <summary>Called with the clicked item or button, and the one-based index of the item.</summary>
    public Action<SceneObject, int>? onCellClick, onCellButtonClick;
    public Action? onDragEnd;

    private readonly Dictionary<SceneObject, int> _rowIndicesByItem = [];
    private Action<SceneObject, int>? _onFillItem;

    private protected ScrollList List => SceneObject.GetOrAdd<ScrollList>();
    private protected ScrollArea ScrollArea => SceneObject.GetOrAdd<ScrollArea>();

    /// <summary>Shows the given number of entries and scrolls to the start. The callback fills each item before it becomes visible.</summary>
    public virtual void Init(int count, Action<SceneObject, int>? callBack)
    {
        _onFillItem = callBack;
        List.Show(count, FillRow);
    }

    /// <summary>Updates the contents of all visible items.</summary>
    public void UpdateList() => List.Refresh();

    public virtual void Clear()
    {
        _onFillItem = onCellClick = onCellButtonClick = null;
        onDragEnd = null;
    }

    protected override void OnCreate() => SceneObject.GetOrAdd<PointerEvents>().DragEnded.Add(_ => HandleDragEnd());

    /// <summary>Changes the number of rows and refills the visible ones. Keeps the scroll position.</summary>
    private protected void SetRowCount(int rows)
    {
        Vec2 offset = ScrollArea.Offset;
        List.Show(rows, FillRow);
        ScrollArea.Offset = offset;
    }

    /// <summary>Converts a zero-based row index to a one-based entry number.</summary>
    private protected virtual int GetEntryNumber(int row) => row + 1;

    private protected virtual void FillItem(SceneObject item, int row) => _onFillItem?.Invoke(item, GetEntryNumber(row));

    private protected virtual void HandleClick(SceneObject item, int row) => onCellClick?.Invoke(item, GetEntryNumber(row));

    private protected virtual void HandleDragEnd() => onDragEnd?.Invoke();

    private void FillRow(SceneObject item, int row)
    {
        if (!_rowIndicesByItem.ContainsKey(item))
            AddClickHandlers(item);
        _rowIndicesByItem[item] = row;
        FillItem(item, row);
    }

    private void AddClickHandlers(SceneObject item)
    {
        item.GetOrAdd<PointerEvents>().Click.Add(_ => HandleClick(item, _rowIndicesByItem[item]));
        foreach (Button button in item.GetAll(typeof(Button), includeChildren: true, includeInactive: true).Cast<Button>())
        {
            if (button.SceneObject != item)
                button.Click.Add(() => onCellButtonClick?.Invoke(button.SceneObject, GetEntryNumber(_rowIndicesByItem[item])));
        }
    }
}

/// <summary>A list of groups that can be expanded and collapsed. Click callbacks receive the one-based index of the group, not of the entry.</summary>
public sealed class ExpandCircularScrollView : UICircularScrollView
{
    private readonly List<(int Group, int Index)> _rows = [];
    private Action<SceneObject, int, int>? _fillGroupItem;
    private int[] _groupSizes = [];
    private bool[] _isGroupOpen = [];

    /// <summary>
    /// Shows a list of collapsed groups. The callback receives the item, the group number and the index within the group. The group header has index 0.
    /// </summary>
    public void Init(int[] counts, Action<SceneObject, int, int>? callBack)
    {
        (_groupSizes, _isGroupOpen, _fillGroupItem) = (counts, new bool[counts.Length], callBack);
        ScrollArea.Offset = Vec2.Zero;
        RebuildRows();
    }

    /// <summary>Shows groups that have only a header.</summary>
    public override void Init(int count, Action<SceneObject, int>? callBack) =>
        Init(new int[Math.Max(count, 0)], (item, group, _) => callBack?.Invoke(item, group));

    public bool IsOpen(int group) => _isGroupOpen.ElementAtOrDefault(group - 1);

    public void SetOpen(int group, bool isOpen)
    {
        if (group < 1 || group > _isGroupOpen.Length)
            return;
        _isGroupOpen[group - 1] = isOpen;
        RebuildRows();
    }

    public override void Clear()
    {
        base.Clear();
        _fillGroupItem = null;
    }

    private protected override int GetEntryNumber(int row) => _rows[row].Group;

    private protected override void FillItem(SceneObject item, int row) => _fillGroupItem?.Invoke(item, _rows[row].Group, _rows[row].Index);

    private protected override void HandleClick(SceneObject item, int row)
    {
        var (group, index) = _rows[row];
        base.HandleClick(item, row);
        if (index == 0)
            SetOpen(group, !IsOpen(group));
    }

    private void RebuildRows()
    {
        // Hide all rows during the rebuild. This resets the scroll position, so restore it afterwards.
        Vec2 offset = ScrollArea.Offset;
        SetRowCount(0);
        _rows.Clear();
        for (int group = 1; group <= _groupSizes.Length; group++)
        {
            for (int index = 0; index <= (IsOpen(group) ? _groupSizes[group - 1] : 0); index++)
                _rows.Add((group, index));
        }
        SetRowCount(_rows.Count);
        ScrollArea.Offset = offset;
    }
}

/// <summary>A list that can show details below an entry. The row template needs two children: "Cell" for entries and "Tips" for details.</summary>
public sealed class ExpandTipsCircularScrollView : UICircularScrollView
{
    private int _count, _expandedEntryNumber;

    public override void Init(int count, Action<SceneObject, int>? callBack)
    {
        (_count, _expandedEntryNumber) = (count, 0);
        base.Init(count, callBack);
    }

    /// <summary>Shows the details of an entry, or hides them if they are already visible. Index 0 hides all details.</summary>
    public void ShowTips(int index)
    {
        _expandedEntryNumber = index == _expandedEntryNumber || index < 1 || index > _count ? 0 : index;
        SetRowCount(_expandedEntryNumber == 0 ? _count : _count + 1);
    }

    private protected override int GetEntryNumber(int row) => _expandedEntryNumber > 0 && row >= _expandedEntryNumber ? row : row + 1;

    private protected override void FillItem(SceneObject item, int row)
    {
        bool isTips = _expandedEntryNumber > 0 && row == _expandedEntryNumber;
        item.Find("Tips")?.Active = isTips;
        item.Find("Cell")?.Active = !isTips;
        base.FillItem(item, row);
    }
}

/// <summary>A list that snaps to pages. Each page is as tall as the visible area. Page numbers start at 1.</summary>
public sealed class FlipPageCircularScrollView : UICircularScrollView
{
    private const float PageTurnSeconds = 0.25f;

    private double _pageTurnEndTime;

    public Action<int>? onPageChange;

    public int Page { get; private set; } = 1;

    private float PageHeight => MathF.Max(GetHeight(SceneObject) + List.Spacing, 1);

    private int PageCount => Math.Max((int)MathF.Ceiling((GetHeight(SceneObject.Children[0]) + List.Spacing) / PageHeight - 0.001f), 1);

    public override void Init(int count, Action<SceneObject, int>? callBack)
    {
        Tweens.Stop(this);
        Page = 1;
        base.Init(count, callBack);
    }

    public void SetPage(int page)
    {
        page = Math.Clamp(page, 1, PageCount);
        ScrollArea.StopScrolling();
        Tweens.Stop(this);
        _pageTurnEndTime = Clock.RealTime + PageTurnSeconds;
        Tweens.Value(ScrollArea.Offset.Y, (page - 1) * PageHeight, PageTurnSeconds, y => ScrollArea.Offset = new Vec2(0, y), this).UseRealTime();
        if (page == Page)
            return;
        Page = page;
        onPageChange?.Invoke(page);
    }

    public override void Clear()
    {
        base.Clear();
        onPageChange = null;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SceneObject.GetOrAdd<PointerEvents>().DragBegan.Add(_ => Tweens.Stop(this));
        ScrollArea.Changed.Add(_ => TurnPageByWheel());
    }

    private protected override void HandleDragEnd()
    {
        // The last page may be only partly filled. Then the list cannot scroll far enough to move its first entry to the top.
        float maxOffset = MathF.Max(GetHeight(SceneObject.Children[0]) - GetHeight(SceneObject), 0);
        SetPage(Enumerable.Range(1, PageCount).MinBy(page => MathF.Abs(ScrollArea.Offset.Y - MathF.Min((page - 1) * PageHeight, maxOffset))));
        base.HandleDragEnd();
    }

    /// <summary>Turns one page at a time, even if the wheel or the touchpad sends many small movements.</summary>
    private void TurnPageByWheel()
    {
        if (Input.WheelDelta.Y != 0 && Clock.RealTime >= _pageTurnEndTime)
            SetPage(Page - MathF.Sign(Input.WheelDelta.Y));
    }

    private static float GetHeight(SceneObject listObject) => listObject.GetOrAdd<LayoutBox>().ScreenRect.Height / GameUtil.GetCanvasScalerFactor();
}
