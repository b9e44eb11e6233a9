using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A list that takes data. It builds rows only for what is in sight and uses them again as it moves on,
/// so that ten thousand items cost no more than twenty.</summary>
public sealed class ListView<T> : ScrollView
{
    /// <summary>Rows are built a little before they come into sight, so that their pictures are there in time.</summary>
    const float Ahead = 120;
    const float GlideTime = 0.4f;
    /// <summary>Pulled this far past its far end, it asks for more once again.</summary>
    const float AskingPull = 40;
    const float SpinnerRoom = 130;

    readonly Func<T, Template<ListRow<T>>> kindOf;
    readonly RowPlaces places = new();
    /// <summary>Those that show an item, from the one at <see cref="first"/> on.</summary>
    readonly List<ListRow<T>> rows = [];
    readonly List<ListRow<T>> spare = [];
    readonly Spinner spinner = new() { Size = new(90, 90), Active = false };
    PinnedRow<T>? pinned;
    int first, pinnedIndex = -1;
    int timesAsked;
    bool isPinKnown;
    /// <summary>How far the pinned row is still from its place while it travels there.</summary>
    float travel;

    /// <summary>A list in which each item chooses the kind of its row.</summary>
    [SetsRequiredMembers]
    public ListView(Func<T, Template<ListRow<T>>> kindOf) : base("list")
    {
        this.kindOf = kindOf;
        Content = new Column(this) { Children = [spinner] };
    }

    /// <summary>A list whose rows are all of one kind.</summary>
    [SetsRequiredMembers]
    public ListView(Func<ListRow<T>> build) : this(new Template<ListRow<T>>("row", build)) { }

    [SetsRequiredMembers]
    ListView(Template<ListRow<T>> kind) : this(_ => kind) { }

    /// <summary>What it shows. After any change set it anew: what is in sight stays where it is, whatever came or went above.
    /// Only at the end at which the list starts do new rows glide into sight.</summary>
    public IReadOnlyList<T> Items
    {
        get;
        set
        {
            field = value;
            Renew();
        }
    } = [];

    /// <summary>Whether its rows are places: it then stays at those in sight, not with who held them, when others move up or down.</summary>
    public bool IsRanking { get; init; }

    public float Gap { init => places.Gap = value; }

    /// <summary>Stands in it while there is no item.</summary>
    public Box? Empty { get; init => Add(field = value!); }

    /// <summary>Whose row never leaves the sight: while its place does, a copy lies at that edge, and a press on it leads there.</summary>
    public Func<T, bool>? IsPinned { get; init; }

    /// <summary>How far that copy stays below the upper edge, where something else lies over the list.</summary>
    public float PinnedBelow { get; init; }

    /// <summary>Its far end came into sight, or is pulled at once more: the time to fetch what follows.
    /// Not told while <see cref="IsFetching"/>.</summary>
    public event Action? MoreWanted;

    /// <summary>Whether more is on its way: a flower turns at the far end.</summary>
    public bool IsFetching
    {
        get;
        set
        {
            if (field == value) return;
            var isAtFarEnd = LeftToFarEnd < 1;
            field = value;
            spinner.Active = value;
            // Without its room the list may stand past its end, which is no pull.
            if (!value) timesAsked = 2;
            var room = value ? SpinnerRoom : -SpinnerRoom;
            if (StartsAtEnd)
            {
                Before += room;
                Follow(room);
            }
            else After += room;
            if (value && isAtFarEnd) GlideTo(() => StartsAtEnd ? FirstOffset : LastOffset, GlideTime);
        }
    }

    /// <summary>The offset at which it starts.</summary>
    float Home => StartsAtEnd ? LastOffset : FirstOffset;

    float LeftToFarEnd => StartsAtEnd ? Offset - FirstOffset : LastOffset - Offset;

    /// <summary>The row that shows the item at this place, if it is in sight.</summary>
    public ListRow<T>? RowOf(int index) => index >= first && index < first + rows.Count ? rows[index - first] : null;

    /// <summary>Brings a row to the middle, as far as the ends allow it.</summary>
    public void Center(int index, float seconds = 0)
    {
        float Goal() => OffsetWithMiddle(places.Middle(index));
        if (seconds > 0)
        {
            GlideTo(Goal, seconds);
            return;
        }
        // Rows never seen before may be higher than thought and push it aside again.
        do JumpTo(Goal());
        while (Build());
    }

    /// <summary>Sets its items and follows the one that is pinned, whose row passes over all others to its new place.</summary>
    public Tween Travel(IReadOnlyList<T> items, float seconds)
    {
        var from = places.Top(pinnedIndex);
        Items = items;
        FindPinned();
        GlideTo(() => OffsetWithMiddle(places.Middle(pinnedIndex)), seconds).With(Ease.InOutQuad);
        return Scope.Change(from - places.Top(pinnedIndex), 0, seconds, left =>
        {
            travel = left;
            pinned!.Pass(places.RowAt(places.Middle(pinnedIndex) + left));
            for (var i = first; i < first + rows.Count; i++) RowOf(i)!.Pass(places.RowAt(places.Middle(i) + Aside(i)));
        }).With(Ease.InOutQuad).Then(() => RowOf(pinnedIndex)?.Alpha = 1);
    }

    /// <summary>How far a row is from its place while the travelling one has not passed it yet: it still stands where it stood before.</summary>
    float Aside(int index)
    {
        var isAhead = travel > 0 ? index > pinnedIndex : travel < 0 && index < pinnedIndex;
        if (!isAhead) return 0;
        var room = places.Top(pinnedIndex + 1) - places.Top(pinnedIndex);
        var way = places.Top(pinnedIndex) + travel - places.Top(index);
        return travel > 0 ? -Math.Clamp(room + way, 0, room) : Math.Clamp(room - way, 0, room);
    }

    /// <summary>Its items have changed: shows what is in sight anew.</summary>
    void Renew()
    {
        IsFetching = false;
        timesAsked = 0;
        isPinKnown = false;
        var wasAtHome = MathF.Abs(Offset - Home) < 1;
        var held = FirstInSight;
        var seenAt = places.Top(held);
        var way = IsRanking ? 0 : WayOf(held);
        while (rows.Count > 0 && first + way < 0) PutAside(0);
        first += way ?? 0;
        places.Reset(Items.Count);

        var kept = 0;
        for (; way is not null && kept < rows.Count && first + kept < Items.Count; kept++)
        {
            var (row, index) = (rows[kept], first + kept);
            if (kindOf(Items[index]) != row.Kind) break;
            row.Set(Items[index], index);
            places.SetHeight(index, row.Area.Height);
        }
        while (rows.Count > kept) PutAside(kept);
        Resize();
        if (kept == 0)
        {
            JumpTo(Home);
            return;
        }
        Follow(places.Top(Math.Clamp(held + way!.Value, 0, Items.Count)) - seenAt);
        if (wasAtHome && !IsRanking) GlideTo(() => Home, GlideTime);
    }

    /// <summary>How far those in sight have moved on in the list; null when none of them is left.</summary>
    int? WayOf(int held)
    {
        for (var i = 0; i < rows.Count; i++)
        {
            var row = rows[(held - first + i) % rows.Count];
            var now = IndexOf(item => EqualityComparer<T>.Default.Equals(item, row.Item));
            if (now >= 0) return now - row.ItemIndex;
        }
        return null;
    }

    int IndexOf(Func<T, bool> fits)
    {
        for (var i = 0; i < Items.Count; i++)
            if (fits(Items[i])) return i;
        return -1;
    }

    void Arrange()
    {
        Resize();
        while (Build()) { }
        for (var i = 0; i < rows.Count; i++) rows[i].Y = places.Top(first + i) + Aside(first + i) + rows[i].Pivot.Y * rows[i].Area.Height;
        Empty?.Active = Items.Count == 0 && !IsFetching;
        spinner.Y = Items.Count == 0 ? Offset - Before + Length / 2 : StartsAtEnd ? -SpinnerRoom / 2 : places.Length + SpinnerRoom / 2;
        Pin();
        Ask();
    }

    void Resize() => Content.Size = new(Area.Width, places.Length);

    /// <summary>Has rows for all that is in sight now. Tells whether they prove higher or lower than thought: then what was seen
    /// before has kept its place, but others may have come into sight.</summary>
    bool Build()
    {
        if (places.Count == 0) return false;
        var (isAtStart, isAtEnd) = (Offset < FirstOffset + 1, Offset > LastOffset - 1);
        // Where the list rests at an end, that end keeps its place.
        var held = isAtEnd && (StartsAtEnd || !isAtStart) ? places.Count : isAtStart ? 0 : FirstInSight;
        var seenAt = places.Top(held);
        var top = Offset - Before;
        Show(places.RowAt(top - Ahead), places.RowAt(top + Length + Ahead));
        var hasMoved = false;
        for (var i = 0; i < rows.Count; i++) hasMoved |= places.SetHeight(first + i, rows[i].Area.Height);
        if (!hasMoved) return false;
        Resize();
        Follow(places.Top(held) - seenAt);
        return true;
    }

    /// <summary>The first of the rows that begins in sight.</summary>
    int FirstInSight => rows.Count == 0 ? 0 : Math.Clamp(places.RowAt(Offset - Before) + 1, first, first + rows.Count - 1);

    void Pin()
    {
        FindPinned();
        if (pinnedIndex < 0) return;
        if (travel != 0) RowOf(pinnedIndex)?.Alpha = 0;
        pinned!.StandAt(Before - Offset + places.Top(pinnedIndex) + travel, PinnedBelow, Length, isTravelling: travel != 0);
    }

    void FindPinned()
    {
        if (isPinKnown) return;
        isPinKnown = true;
        pinnedIndex = IsPinned is null ? -1 : IndexOf(IsPinned);
        if (pinnedIndex >= 0)
        {
            var item = Items[pinnedIndex];
            if (pinned?.Kind != kindOf(item))
            {
                pinned?.Destroy();
                pinned = Add(new PinnedRow<T>(kindOf(item), () => Center(pinnedIndex, GlideTime)));
            }
            pinned!.Show(item, pinnedIndex);
        }
        else pinned?.Active = false;
    }

    void Show(int from, int to)
    {
        while (rows.Count > 0 && first < from) PutAside(0);
        while (rows.Count > 0 && first + rows.Count - 1 > to) PutAside(rows.Count - 1);
        if (rows.Count == 0) first = from;
        while (first > from)
        {
            rows.Insert(0, Take(--first));
            rows[0].SendToBack();
        }
        while (first + rows.Count <= to)
        {
            rows.Add(Take(first + rows.Count));
            rows[^1].BringToFront();
        }
    }

    ListRow<T> Take(int index)
    {
        var kind = kindOf(Items[index]);
        var row = spare.Find(row => row.Kind == kind);
        if (row is null)
        {
            row = kind.Build();
            (row.Kind, row.Active) = (kind, false);
            Content.Add(row);
        }
        else spare.Remove(row);
        row.Set(Items[index], index);
        row.Active = true;
        return row;
    }

    void PutAside(int at)
    {
        var row = rows[at];
        rows.RemoveAt(at);
        spare.Add(row);
        if (at == 0) first++;
        row.KillTweens();
        row.Active = false;
        (row.Scale, row.Alpha) = (Vector2.One, 1);
    }

    void Ask()
    {
        var times = LeftToFarEnd > 1 ? 0 : LeftToFarEnd > -AskingPull ? 1 : 2;
        var asks = times > timesAsked && !IsFetching && Items.Count > 0;
        timesAsked = times;
        // Not in the midst of a layout, for the answer may come at once.
        if (asks) Game.Post(() => MoreWanted?.Invoke());
    }

    /// <summary>As long as all rows, in sight or not.</summary>
    sealed class Column(ListView<T> list) : LayoutBox("rows")
    {
        public override void Arrange() => list.Arrange();
    }
}
