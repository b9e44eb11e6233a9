using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A virtualized list: creates rows only for items in or near the visible area, and reuses them while scrolling.</summary>
public sealed class ListView<T> : ScrollView
{
    /// <summary>Distance from the visible area at which rows are created, so that their pictures are ready in time.</summary>
    const float PreloadMargin = 120;
    const float GlideTime = 0.4f;
    /// <summary>How far the list must be pulled beyond its far end to request more items again.</summary>
    const float LoadMorePull = 40;
    const float SpinnerHeight = 130;

    readonly Func<T, Template<ListRow<T>>> getTemplate;
    readonly RowPositions positions = new();
    /// <summary>Rows in or near the visible area, in order. The first one shows the item at index <see cref="firstIndex"/>.</summary>
    readonly List<ListRow<T>> rows = [];
    readonly List<ListRow<T>> unusedRows = [];
    readonly Spinner spinner = new() { Size = new(90, 90), Active = false };
    PinnedRow<T>? pinnedRow;
    int firstIndex, pinnedIndex = -1;
    /// <summary>State at the end where more items are loaded: 0 away from that end, 1 at it, 2 pulled beyond it. An increase requests more
    /// items.</summary>
    int farEndStage;
    bool isPinnedIndexValid;
    /// <summary>Distance that the pinned row still has to move up to its new position. Negative if it moves down; 0 while it is not moving.</summary>
    float remainingTravel;

    /// <summary>Creates a list with several kinds of rows. <paramref name="getTemplate"/> selects the kind for an item.</summary>
    [SetsRequiredMembers]
    public ListView(Func<T, Template<ListRow<T>>> getTemplate) : base("list")
    {
        this.getTemplate = getTemplate;
        Content = new Column(this) { Children = [spinner] };
    }

    /// <summary>Creates a list with one kind of rows.</summary>
    [SetsRequiredMembers]
    public ListView(Func<ListRow<T>> build) : this(new Template<ListRow<T>>("row", build)) { }

    [SetsRequiredMembers]
    ListView(Template<ListRow<T>> template) : this(_ => template) { }

    /// <summary>Set this again after any change of the items.</summary>
    public IReadOnlyList<T> Items
    {
        get;
        set
        {
            field = value;
            UpdateRows();
        }
    } = [];

    /// <summary>Whether the list is a ranking. After an update, the same ranks stay in view, even if other items now hold them.</summary>
    public bool IsRanking { get; init; }

    public float Gap { init => positions.Gap = value; }

    /// <summary>Content to show while the list has no items and is not loading any.</summary>
    public Box? EmptyContent { get; init => Add(field = value!); }

    /// <summary>Selects the item whose row always stays visible: if it scrolls out of sight, a copy is pinned to the edge of the list.</summary>
    public Func<T, bool>? IsPinned { get; init; }

    /// <summary>Minimum distance of the pinned copy from the upper edge of the list, for example if a title covers that edge.</summary>
    public float PinnedTopMargin { get; init; }

    /// <summary>Raised when the list reaches the end opposite to its start, to load more items. Not raised while the list is empty or
    /// <see cref="IsLoadingMore"/> is true.</summary>
    public event Action? MoreRequested;

    /// <summary>Set this to true while items are being loaded. Setting <see cref="Items"/> makes it false.</summary>
    public bool IsLoadingMore
    {
        get;
        set
        {
            if (field == value) return;
            var isAtFarEnd = DistanceToFarEnd < 1;
            field = value;
            spinner.Active = value;
            // Removing the spinner can leave the list scrolled beyond its end. Do not take that for a pull by the player.
            if (!value) farEndStage = 2;
            var heightChange = value ? SpinnerHeight : -SpinnerHeight;
            if (StartsAtEnd)
            {
                SpaceBefore += heightChange;
                ShiftBy(heightChange);
            }
            else SpaceAfter += heightChange;
            if (value && isAtFarEnd) GlideTo(() => StartsAtEnd ? MinOffset : MaxOffset, GlideTime);
        }
    }

    /// <summary>Scroll offset at which the list starts.</summary>
    float StartOffset => StartsAtEnd ? MaxOffset : MinOffset;

    /// <summary>Distance to the end opposite to the start. Negative if the list is pulled beyond that end.</summary>
    float DistanceToFarEnd => StartsAtEnd ? Offset - MinOffset : MaxOffset - Offset;

    /// <summary>Returns the row of the item at this index, or null if the item has no row now.</summary>
    public ListRow<T>? FindRow(int index) => index >= firstIndex && index < firstIndex + rows.Count ? rows[index - firstIndex] : null;

    /// <summary>Scrolls a row to the middle, or as near as the ends of the list allow.</summary>
    public void Center(int index, float seconds = 0)
    {
        float GetTarget() => GetOffsetToCenter(positions.Middle(index));
        if (seconds > 0)
        {
            GlideTo(GetTarget, seconds);
            return;
        }
        // New rows may not be as high as estimated, and push the row out of the middle again.
        do JumpTo(GetTarget());
        while (BuildVisibleRows());
    }

    /// <summary>Sets the items and scrolls along with the pinned row while it moves over the others to its new position.</summary>
    public Tween MovePinnedRow(IReadOnlyList<T> items, float seconds)
    {
        var oldTop = positions.Top(pinnedIndex);
        Items = items;
        UpdatePinnedItem();
        GlideTo(() => GetOffsetToCenter(positions.Middle(pinnedIndex)), seconds).With(Ease.InOutQuad);
        return Scope.Change(oldTop - positions.Top(pinnedIndex), 0, seconds, remaining =>
        {
            remainingTravel = remaining;
            pinnedRow!.OnPositionChanged(positions.RowAt(positions.Middle(pinnedIndex) + remaining));
            for (var i = firstIndex; i < firstIndex + rows.Count; i++)
                FindRow(i)!.OnPositionChanged(positions.RowAt(positions.Middle(i) + GetDisplacement(i)));
        }).With(Ease.InOutQuad).Then(() => FindRow(pinnedIndex)?.Alpha = 1);
    }

    /// <summary>Returns how far a row is drawn from its new position while the pinned row moves.</summary>
    float GetDisplacement(int index)
    {
        var canBeDisplaced = remainingTravel > 0 ? index > pinnedIndex : remainingTravel < 0 && index < pinnedIndex;
        if (!canBeDisplaced) return 0;
        var pinnedHeight = positions.Top(pinnedIndex + 1) - positions.Top(pinnedIndex);
        var distance = positions.Top(pinnedIndex) + remainingTravel - positions.Top(index);
        return remainingTravel > 0 ? -Math.Clamp(pinnedHeight + distance, 0, pinnedHeight) : Math.Clamp(pinnedHeight - distance, 0, pinnedHeight);
    }

    /// <summary>Updates the visible rows after the items have changed.</summary>
    void UpdateRows()
    {
        IsLoadingMore = false;
        // If there are more items, the list can request the next ones without another drag.
        if (Items.Count > positions.Count) farEndStage = 0;
        isPinnedIndexValid = false;
        var wasAtStart = MathF.Abs(Offset - StartOffset) < 1;
        var anchorIndex = AnchorIndex;
        var anchorTop = positions.Top(anchorIndex);
        var indexShift = IsRanking ? 0 : FindIndexShift(anchorIndex);
        while (rows.Count > 0 && firstIndex + indexShift < 0) Recycle(0);
        firstIndex += indexShift ?? 0;
        positions.Reset(Items.Count);

        var reusedCount = 0;
        for (; indexShift is not null && reusedCount < rows.Count && firstIndex + reusedCount < Items.Count; reusedCount++)
        {
            var (row, index) = (rows[reusedCount], firstIndex + reusedCount);
            if (getTemplate(Items[index]) != row.Template) break;
            row.Bind(Items[index], index);
            positions.SetHeight(index, row.Area.Height);
        }
        while (rows.Count > reusedCount) Recycle(reusedCount);
        ResizeContent();
        if (reusedCount == 0)
        {
            JumpTo(StartOffset);
            return;
        }
        ShiftBy(positions.Top(Math.Clamp(anchorIndex + indexShift!.Value, 0, Items.Count)) - anchorTop);
        if (wasAtStart && !IsRanking) GlideTo(() => StartOffset, GlideTime);
    }

    /// <summary>Returns by how many positions the anchor item has moved. If that item was removed, uses another one that has a row; null if all were
    /// removed.</summary>
    int? FindIndexShift(int anchorIndex)
    {
        for (var i = 0; i < rows.Count; i++)
        {
            var row = rows[(anchorIndex - firstIndex + i) % rows.Count];
            var newIndex = IndexOf(item => EqualityComparer<T>.Default.Equals(item, row.Item));
            if (newIndex >= 0) return newIndex - row.ItemIndex;
        }
        return null;
    }

    int IndexOf(Func<T, bool> predicate)
    {
        for (var i = 0; i < Items.Count; i++)
            if (predicate(Items[i])) return i;
        return -1;
    }

    void Arrange()
    {
        ResizeContent();
        while (BuildVisibleRows()) { }
        for (var i = 0; i < rows.Count; i++)
            rows[i].Y = positions.Top(firstIndex + i) + GetDisplacement(firstIndex + i) + rows[i].Pivot.Y * rows[i].Area.Height;
        EmptyContent?.Active = Items.Count == 0 && !IsLoadingMore;
        spinner.Y = Items.Count == 0 ? Offset - SpaceBefore + ViewLength / 2
            : StartsAtEnd ? -SpinnerHeight / 2 : positions.TotalHeight + SpinnerHeight / 2;
        UpdatePinnedRow();
        RequestMoreIfNeeded();
    }

    void ResizeContent() => Content.Size = new(Area.Width, positions.TotalHeight);

    /// <summary>Creates rows for the visible items. Returns true if it must be called again, because their heights differ from the
    /// estimates.</summary>
    bool BuildVisibleRows()
    {
        if (positions.Count == 0) return false;
        var (isAtStart, isAtEnd) = (Offset < MinOffset + 1, Offset > MaxOffset - 1);
        // A list that is scrolled to one of its ends stays there when heights change.
        var anchorIndex = isAtEnd && (StartsAtEnd || !isAtStart) ? positions.Count : isAtStart ? 0 : AnchorIndex;
        var anchorTop = positions.Top(anchorIndex);
        var visibleTop = Offset - SpaceBefore;
        BuildRows(positions.RowAt(visibleTop - PreloadMargin), positions.RowAt(visibleTop + ViewLength + PreloadMargin));
        var haveHeightsChanged = false;
        for (var i = 0; i < rows.Count; i++) haveHeightsChanged |= positions.SetHeight(firstIndex + i, rows[i].Area.Height);
        if (!haveHeightsChanged) return false;
        ResizeContent();
        ShiftBy(positions.Top(anchorIndex) - anchorTop);
        return true;
    }

    /// <summary>Index of the item after the one at the upper edge. It keeps its place when rows above it change, unless the list is at an
    /// end.</summary>
    int AnchorIndex => rows.Count == 0 ? 0 : Math.Clamp(positions.RowAt(Offset - SpaceBefore) + 1, firstIndex, firstIndex + rows.Count - 1);

    void UpdatePinnedRow()
    {
        UpdatePinnedItem();
        if (pinnedIndex < 0) return;
        if (remainingTravel != 0) FindRow(pinnedIndex)?.Alpha = 0;
        pinnedRow!.UpdatePosition(SpaceBefore - Offset + positions.Top(pinnedIndex) + remainingTravel, PinnedTopMargin, ViewLength,
            isTravelling: remainingTravel != 0);
    }

    void UpdatePinnedItem()
    {
        if (isPinnedIndexValid) return;
        isPinnedIndexValid = true;
        pinnedIndex = IsPinned is null ? -1 : IndexOf(IsPinned);
        if (pinnedIndex >= 0)
        {
            var item = Items[pinnedIndex];
            if (pinnedRow?.Template != getTemplate(item))
            {
                pinnedRow?.Destroy();
                pinnedRow = Add(new PinnedRow<T>(getTemplate(item), () => Center(pinnedIndex, GlideTime)));
            }
            pinnedRow!.Bind(item, pinnedIndex);
        }
        else pinnedRow?.Active = false;
    }

    void BuildRows(int from, int to)
    {
        while (rows.Count > 0 && firstIndex < from) Recycle(0);
        while (rows.Count > 0 && firstIndex + rows.Count - 1 > to) Recycle(rows.Count - 1);
        if (rows.Count == 0) firstIndex = from;
        while (firstIndex > from)
        {
            rows.Insert(0, CreateOrReuseRow(--firstIndex));
            rows[0].SendToBack();
        }
        while (firstIndex + rows.Count <= to)
        {
            rows.Add(CreateOrReuseRow(firstIndex + rows.Count));
            rows[^1].BringToFront();
        }
    }

    ListRow<T> CreateOrReuseRow(int index)
    {
        var template = getTemplate(Items[index]);
        var row = unusedRows.Find(row => row.Template == template);
        if (row is null)
        {
            row = template.Build();
            (row.Template, row.Active) = (template, false);
            Content.Add(row);
        }
        else unusedRows.Remove(row);
        row.Bind(Items[index], index);
        row.Active = true;
        return row;
    }

    void Recycle(int index)
    {
        var row = rows[index];
        rows.RemoveAt(index);
        unusedRows.Add(row);
        if (index == 0) firstIndex++;
        row.KillTweens();
        row.Active = false;
        (row.Scale, row.Alpha) = (Vector2.One, 1);
    }

    void RequestMoreIfNeeded()
    {
        var newStage = DistanceToFarEnd > 1 ? 0 : DistanceToFarEnd > -LoadMorePull ? 1 : 2;
        var isRequested = newStage > farEndStage && !IsLoadingMore && Items.Count > 0;
        farEndStage = newStage;
        // Raise the event later: a handler may set the items at once, which must not happen during layout.
        if (isRequested) Game.Post(() => MoreRequested?.Invoke());
    }

    /// <summary>Contains the rows. As high as the rows of all items together, visible or not.</summary>
    sealed class Column(ListView<T> list) : LayoutBox("rows")
    {
        public override void Arrange() => list.Arrange();
    }
}
