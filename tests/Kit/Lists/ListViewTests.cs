using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class ListViewTests
{
    /// <summary>The upper and lower edge of the list on the canvas.</summary>
    const float Top = 650, Bottom = 1150;

    readonly Game game = new();
    readonly InputSimulator input;
    int createdRowCount;

    public ListViewTests() => input = new(game);

    sealed record Item(int Number, float Height, string Text = "");

    sealed class ItemRow : ListRow<Item>
    {
        public readonly Label Label = new("") { AutoSize = true };

        public ItemRow() => Children = [Label];

        protected override void Show(Item item) => (Label.Text, Size) = (item.Text, new(400, item.Height));
    }

    static Item[] MakeItems(int from, int count) => [.. Enumerable.Range(from, count).Select(number => new Item(number, 100))];

    /// <summary>Creates items with different heights.</summary>
    static Item[] MakeVaried(int from, int count) => [.. Enumerable.Range(from, count).Select(number => new Item(number, 40 + number * 7919 % 260))];

    ListView<Item> Show(ListView<Item> list)
    {
        (list.Y, list.Size) = (900, new(600, Bottom - Top));
        game.Root.Add(new Canvas { Children = [list] });
        input.Wait();
        return list;
    }

    ListRow<Item> CreateRow()
    {
        createdRowCount++;
        return new ItemRow();
    }

    /// <summary>Returns the upper edge of each visible row, by the number of its item.</summary>
    static Dictionary<int, float> GetRowTops(ListView<Item> list) => list.Content.FindAll<ItemRow>()
        .Where(row => row.IsActive && row.CanvasArea.Bottom > Top && row.CanvasArea.Y < Bottom)
        .ToDictionary(row => row.Item.Number, row => row.CanvasArea.Y);

    static void AssertNoGaps(ListView<Item> list)
    {
        var rows = list.Content.FindAll<ItemRow>().Where(row => row.IsActive).OrderBy(row => row.Item.Number).ToArray();
        Assert.True(rows[0].CanvasArea.Y <= Top + 0.1f && rows[^1].CanvasArea.Bottom >= Bottom - 0.1f, "a gap at an edge");
        foreach (var (row, next) in rows.Zip(rows.Skip(1)))
            Assert.True(next.Item.Number == row.Item.Number + 1 && MathF.Abs(next.CanvasArea.Y - row.CanvasArea.Bottom) < 0.1f, "a gap between rows");
    }

    [Fact]
    public void Thumb_of_the_scroll_bar_can_be_dragged()
    {
        var bar = new ScrollBar();
        var list = Show(new(CreateRow) { Items = MakeItems(0, 20), Children = [bar] });
        input.Wait();
        var top = bar.CanvasArea.Center with { Y = Top + 20 };
        input.Drag(top, top with { Y = top.Y + (Bottom - Top) * 0.75f / 2 });
        Assert.Equal(0.5f, list.ScrollPosition, 0.02f);
        input.Tap(top);
        Assert.Equal(1, list.ScrollPosition, 0.02f);
    }

    [Fact]
    public void Scroll_bar_that_is_not_needed_never_appears()
    {
        var bar = new ScrollBar();
        var list = new ListView<Item>(CreateRow) { Size = new(600, 500), Items = MakeItems(0, 2), Children = [bar] };
        // As in a popup that opens by itself.
        game.Scope.After(0, () => game.Root.Add(new Canvas { Children = [list] }));
        input.Wait();
        Assert.True(bar.IsActive);
        Assert.Equal(0, bar.Alpha);
    }

    [Fact]
    public void Ten_thousand_items_need_at_most_ten_rows()
    {
        var list = Show(new(CreateRow) { Items = MakeItems(0, 10_000) });
        for (var twentieth = 20; twentieth >= 0; twentieth--)
        {
            list.ScrollPosition = twentieth / 20f;
            input.Wait();
            AssertNoGaps(list);
        }
        Assert.InRange(createdRowCount, 5, 10);
        Assert.Equal(Bottom - 100, GetRowTops(list)[9_999], 0.1f);
    }

    [Fact]
    public void Rows_follow_the_finger_whatever_heights_scroll_into_view()
    {
        var list = Show(new(CreateRow) { Items = MakeVaried(0, 200) });
        list.Center(100);
        input.Wait();
        input.Send(new(540, 900), FingerPhase.Began);
        var (y, previousTops) = (900f, GetRowTops(list));
        for (var i = 0; i < 400; i++)
        {
            // Drag back and forth, but further in one direction, so that new rows appear at both ends.
            var step = i % 100 < 60 ? 45 : -50;
            y += step;
            input.Send(new(540, y), FingerPhase.Held);
            var tops = GetRowTops(list);
            AssertNoGaps(list);
            if (i > 0) Assert.All(previousTops.Keys.Intersect(tops.Keys), number => Assert.Equal(previousTops[number] + step, tops[number], 0.1f));
            previousTops = tops;
        }
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 0.4f)]
    [InlineData(137, 0)]
    [InlineData(137, 0.4f)]
    [InlineData(199, 0)]
    [InlineData(199, 0.4f)]
    public void Row_out_of_view_is_centred_as_far_as_the_ends_of_the_list_allow(int index, float seconds)
    {
        var list = Show(new(CreateRow) { Items = MakeVaried(0, 200) });
        list.Center(80);
        list.Center(index, seconds);
        input.Wait(seconds + 0.05f);
        AssertNoGaps(list);
        var area = list.FindRow(index)!.CanvasArea;
        var (expected, actual) = index switch { 0 => (Top, area.Y), 199 => (Bottom, area.Bottom), _ => (900, area.Center.Y) };
        Assert.Equal(expected, actual, 0.1f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Visible_rows_stay_in_place_when_other_items_are_added_or_removed(bool startsAtEnd)
    {
        var list = Show(new(CreateRow) { Items = MakeVaried(100, 50), StartsAtEnd = startsAtEnd });
        list.Center(25);
        input.Wait();
        var tops = GetRowTops(list);
        foreach (var items in new[] { MakeVaried(50, 100), MakeVaried(50, 500), MakeVaried(110, 40), [.. MakeVaried(0, 70), .. MakeVaried(110, 40)] })
        {
            list.Items = items;
            input.Wait(0.5f);
            Assert.Equal(tops, GetRowTops(list));
        }
    }

    [Fact]
    public void Chat_starts_at_the_bottom_and_scrolls_to_new_messages()
    {
        var list = Show(new(CreateRow) { StartsAtEnd = true });
        // Even the first messages, which do not fill the list, are shown at its lower edge.
        for (var count = 1; count < 20; count++)
        {
            list.Items = MakeVaried(Math.Max(0, count - 10), Math.Min(count, 10));
            if (count > 1) Assert.True(GetRowTops(list).GetValueOrDefault(count - 1, Bottom) >= Bottom - 0.1f);
            input.Wait(0.5f);
            Assert.Equal(Bottom, list.FindRow(list.Items.Count - 1)!.CanvasArea.Bottom, 0.1f);
        }
    }

    [Fact]
    public void Ranking_keeps_its_scroll_position_when_the_order_changes()
    {
        var list = Show(new(CreateRow) { Items = MakeItems(0, 100), IsRanking = true });
        list.Center(50);
        list.Items = [.. MakeItems(0, 100).Reverse()];
        input.Wait();
        Assert.Equal(850, GetRowTops(list)[49], 0.1f);
        list.Items = MakeItems(0, 3);
        input.Wait(1);
        Assert.Equal([0, 1, 2], GetRowTops(list).Keys.Order());
    }

    [Fact]
    public void Pinned_row_is_shown_at_the_nearest_edge_and_a_tap_scrolls_to_its_position()
    {
        var list = Show(new(CreateRow) { Items = MakeItems(0, 100), IsPinned = item => item.Number == 40, PinnedTopMargin = 20 });
        var pinnedRow = list.Find<PinnedRow<Item>>()!;
        var row = pinnedRow.Find<ItemRow>()!;
        Assert.Equal((40, Bottom - 50), (row.Item.Number, row.CanvasArea.Center.Y));
        list.ScrollPosition = 0;
        input.Wait(0.3f);
        Assert.Equal(Top + 70, row.CanvasArea.Center.Y);

        input.Tap(row);
        input.Wait(0.7f);
        Assert.False(pinnedRow.IsActive);
        Assert.Equal(850, GetRowTops(list)[40], 0.1f);
        list.Items = MakeItems(0, 30);
        list.ScrollPosition = 1;
        input.Wait(0.3f);
        Assert.False(pinnedRow.IsActive);
    }

    [Theory]
    [InlineData(80, 10)]
    [InlineData(3, 99)]
    [InlineData(42, 41)]
    public void Pinned_row_moves_to_its_new_position_and_stays_visible(int from, int to)
    {
        var others = MakeItems(0, 99);
        var pinnedItem = new Item(1000, 100);
        Item[] InsertAt(int index) => [.. others[..index], pinnedItem, .. others[index..]];
        var list = Show(new(CreateRow) { Items = InsertAt(from), IsRanking = true, IsPinned = item => item == pinnedItem });
        list.Center(from);
        input.Wait(0.3f);
        var row = list.Find<PinnedRow<Item>>()!.Find<ItemRow>()!;
        var previousY = list.FindRow(from)!.CanvasArea.Y;
        var previousTops = GetRowTops(list);
        var movement = list.MovePinnedRow(InsertAt(to), 1);
        // Rows that the pinned row has not passed yet are still at their previous position.
        input.Wait();
        foreach (var (number, y) in GetRowTops(list).Where(row => row.Key != pinnedItem.Number && previousTops.ContainsKey(row.Key)))
            Assert.Equal(previousTops[number], y, 25f);
        while (movement.IsActive)
        {
            input.Wait();
            Assert.InRange(row.CanvasArea.Y, Top - 0.1f, Bottom - 99.9f);
            Assert.InRange(row.CanvasArea.Y - previousY, -120, 120);
            previousY = row.CanvasArea.Y;
        }
        input.Wait(0.3f);
        Assert.Equal((to, 1), (list.FindRow(to)!.ItemIndex, list.FindRow(to)!.Alpha));
        Assert.Equal(row.CanvasArea.Y, list.FindRow(to)!.CanvasArea.Y, 0.1f);
        Assert.False(row.IsActive);
    }

    [Fact]
    public void More_items_are_requested_once_at_the_end_and_again_only_after_another_drag()
    {
        var requestCount = 0;
        var list = Show(new(CreateRow));
        list.MoreRequested += () =>
        {
            requestCount++;
            list.IsLoadingMore = true;
        };
        void Drag() => input.Drag(new(540, 1100), new(540, 700));

        input.Wait(0.1f);
        Assert.Equal(0, requestCount);
        // If the items do not fill the list, it requests more without a drag.
        list.Items = MakeItems(0, 3);
        input.Wait(0.1f);
        Assert.Equal(1, requestCount);
        list.Items = MakeItems(0, 10);
        input.Wait(0.1f);
        Assert.Equal(1, requestCount);
        for (var i = 0; i < 3; i++) Drag();
        input.Wait(1);
        Assert.Equal(2, requestCount);

        // The request fails. The list repeats it only after the player has dragged the list again.
        list.IsLoadingMore = false;
        input.Wait(2);
        Assert.Equal(2, requestCount);
        Drag();
        input.Wait(2);
        Assert.Equal(3, requestCount);
        Assert.True(list.Find<Spinner>()!.CanvasArea.Bottom < Bottom);

        // There are no more items.
        list.Items = MakeItems(0, 10);
        input.Wait(2);
        Assert.Equal(3, requestCount);
    }

    [Fact]
    public void Empty_list_shows_its_message_until_items_are_added()
    {
        var message = new Label("Nobody here");
        var list = Show(new(CreateRow) { EmptyContent = message });
        Assert.True(message.IsActive);
        list.Items = MakeItems(0, 1);
        input.Wait();
        Assert.False(message.IsActive);
        list.Items = [];
        input.Wait();
        Assert.True(message.IsActive);
        Assert.Empty(GetRowTops(list));
    }

    [Fact]
    public void Markup_in_text_by_players_is_shown_as_text()
    {
        const string text = "<size=900%><color=#00000000>Bob";
        var list = Show(new(CreateRow) { Items = [new(0, 100, text)] });
        Assert.Equal(new Label(text) { IsPlainText = true }.Layout.Size, ((ItemRow)list.FindRow(0)!).Label.Layout.Size);
    }

    [Fact]
    public void Reused_row_does_not_continue_its_animation()
    {
        var list = Show(new(CreateRow) { Items = MakeItems(0, 100) });
        var row = list.FindRow(2)!;
        row.Appear(seconds: 5);
        list.ScrollPosition = 0;
        input.Wait(0.1f);
        Assert.All(list.Content.FindAll<ItemRow>(), row => Assert.Equal(Vector2.One, row.Scale));
        Assert.Contains(row, list.Content.FindAll<ItemRow>().Where(row => row.IsActive));
    }
}
