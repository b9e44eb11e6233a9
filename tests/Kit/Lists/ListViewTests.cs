using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class ListViewTests
{
    /// <summary>The list stands between 650 and 1150 on the canvas.</summary>
    const float Top = 650, Bottom = 1150;

    readonly Game game = new();
    readonly Hand hand;
    int built;

    public ListViewTests() => hand = new(game);

    sealed record Item(int Number, float Height, string Text = "");

    sealed class ItemRow : ListRow<Item>
    {
        public readonly Label Label = new("") { Hugs = true };

        public ItemRow() => Children = [Label];

        protected override void Show(Item item) => (Label.Text, Size) = (item.Text, new(400, item.Height));
    }

    static Item[] Even(int from, int count) => [.. Enumerable.Range(from, count).Select(number => new Item(number, 100))];

    /// <summary>Of heights that nobody can guess.</summary>
    static Item[] Uneven(int from, int count) => [.. Enumerable.Range(from, count).Select(number => new Item(number, 40 + number * 7919 % 260))];

    ListView<Item> Show(ListView<Item> list)
    {
        (list.Y, list.Size) = (900, new(600, Bottom - Top));
        game.Root.Add(new Canvas { Children = [list] });
        hand.Wait();
        return list;
    }

    ListRow<Item> Build()
    {
        built++;
        return new ItemRow();
    }

    /// <summary>Where those that can be seen begin, by their numbers.</summary>
    static Dictionary<int, float> Seen(ListView<Item> list) => list.Content.FindAll<ItemRow>()
        .Where(row => row.IsActive && row.CanvasArea.Bottom > Top && row.CanvasArea.Y < Bottom)
        .ToDictionary(row => row.Item.Number, row => row.CanvasArea.Y);

    static void AssertFull(ListView<Item> list)
    {
        var seen = list.Content.FindAll<ItemRow>().Where(row => row.IsActive).OrderBy(row => row.Item.Number).ToArray();
        Assert.True(seen[0].CanvasArea.Y <= Top + 0.1f && seen[^1].CanvasArea.Bottom >= Bottom - 0.1f, "a gap at an edge");
        foreach (var (row, next) in seen.Zip(seen.Skip(1)))
            Assert.True(next.Item.Number == row.Item.Number + 1 && MathF.Abs(next.CanvasArea.Y - row.CanvasArea.Bottom) < 0.1f, "a gap between rows");
    }

    [Fact]
    public void Ten_thousand_items_need_no_more_rows_than_are_in_sight()
    {
        var list = Show(new(Build) { Items = Even(0, 10_000) });
        for (var twentieth = 20; twentieth >= 0; twentieth--)
        {
            list.ScrollPosition = twentieth / 20f;
            hand.Wait();
            AssertFull(list);
        }
        Assert.InRange(built, 5, 10);
        Assert.Equal(Bottom - 100, Seen(list)[9_999], 0.1f);
    }

    [Fact]
    public void Rows_keep_to_the_finger_whatever_heights_come_into_sight()
    {
        var list = Show(new(Build) { Items = Uneven(0, 200) });
        list.Center(100);
        hand.Wait();
        hand.Send(new(540, 900), FingerPhase.Began);
        var (y, former) = (900f, Seen(list));
        for (var i = 0; i < 400; i++)
        {
            // Up and down, three quarters of the way up, so that rows never seen come from both sides.
            var step = i % 100 < 60 ? 45 : -50;
            y += step;
            hand.Send(new(540, y), FingerPhase.Held);
            var now = Seen(list);
            AssertFull(list);
            if (i > 0) Assert.All(former.Keys.Intersect(now.Keys), number => Assert.Equal(former[number] + step, now[number], 0.1f));
            former = now;
        }
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(0, 0.4f)]
    [InlineData(137, 0)]
    [InlineData(137, 0.4f)]
    [InlineData(199, 0)]
    [InlineData(199, 0.4f)]
    public void A_row_never_seen_is_brought_to_the_middle_as_far_as_the_ends_allow(int number, float seconds)
    {
        var list = Show(new(Build) { Items = Uneven(0, 200) });
        list.Center(80);
        list.Center(number, seconds);
        hand.Wait(seconds + 0.05f);
        AssertFull(list);
        var area = list.RowOf(number)!.CanvasArea;
        var (expected, real) = number switch { 0 => (Top, area.Y), 199 => (Bottom, area.Bottom), _ => (900, area.Center.Y) };
        Assert.Equal(expected, real, 0.1f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_seen_stays_when_others_come_or_go(bool startsAtEnd)
    {
        var list = Show(new(Build) { Items = Uneven(100, 50), StartsAtEnd = startsAtEnd });
        list.Center(25);
        hand.Wait();
        var seen = Seen(list);
        foreach (var items in new[] { Uneven(50, 100), Uneven(50, 500), Uneven(110, 40), [.. Uneven(0, 70), .. Uneven(110, 40)] })
        {
            list.Items = items;
            hand.Wait(0.5f);
            Assert.Equal(seen, Seen(list));
        }
    }

    [Fact]
    public void A_chat_begins_at_its_foot_and_shows_what_is_new_there()
    {
        var list = Show(new(Build) { StartsAtEnd = true });
        // The first lines lie at the foot, too.
        for (var count = 1; count < 20; count++)
        {
            list.Items = Uneven(Math.Max(0, count - 10), Math.Min(count, 10));
            if (count > 1) Assert.True(Seen(list).GetValueOrDefault(count - 1, Bottom) >= Bottom - 0.1f);
            hand.Wait(0.5f);
            Assert.Equal(Bottom, list.RowOf(list.Items.Count - 1)!.CanvasArea.Bottom, 0.1f);
        }
    }

    [Fact]
    public void A_ranking_stays_at_its_places_when_others_hold_them()
    {
        var list = Show(new(Build) { Items = Even(0, 100), IsRanking = true });
        list.Center(50);
        list.Items = [.. Even(0, 100).Reverse()];
        hand.Wait();
        Assert.Equal(850, Seen(list)[49], 0.1f);
        list.Items = Even(0, 3);
        hand.Wait(1);
        Assert.Equal([0, 1, 2], Seen(list).Keys.Order());
    }

    [Fact]
    public void The_pinned_row_lies_at_the_edge_behind_which_it_is_and_leads_there()
    {
        var list = Show(new(Build) { Items = Even(0, 100), IsPinned = item => item.Number == 40, PinnedBelow = 20 });
        var copy = list.Find<PinnedRow<Item>>()!;
        var row = copy.Find<ItemRow>()!;
        Assert.Equal((40, Bottom - 50), (row.Item.Number, row.CanvasArea.Center.Y));
        list.ScrollPosition = 0;
        hand.Wait(0.3f);
        Assert.Equal(Top + 70, row.CanvasArea.Center.Y);

        hand.Tap(row);
        hand.Wait(0.7f);
        Assert.False(copy.IsActive);
        Assert.Equal(850, Seen(list)[40], 0.1f);
        list.Items = Even(0, 30);
        list.ScrollPosition = 1;
        hand.Wait(0.3f);
        Assert.False(copy.IsActive);
    }

    [Theory]
    [InlineData(80, 10)]
    [InlineData(3, 99)]
    [InlineData(42, 41)]
    public void The_pinned_row_travels_to_its_new_place_and_never_leaves_the_sight(int from, int to)
    {
        var others = Even(0, 99);
        var own = new Item(1000, 100);
        Item[] With(int place) => [.. others[..place], own, .. others[place..]];
        var list = Show(new(Build) { Items = With(from), IsRanking = true, IsPinned = item => item == own });
        list.Center(from);
        hand.Wait(0.3f);
        var row = list.Find<PinnedRow<Item>>()!.Find<ItemRow>()!;
        var former = list.RowOf(from)!.CanvasArea.Y;
        var seen = Seen(list);
        var travel = list.Travel(With(to), 1);
        // Whom it has not passed yet still stands where they stood.
        hand.Wait();
        foreach (var (other, y) in Seen(list).Where(row => row.Key != own.Number && seen.ContainsKey(row.Key))) Assert.Equal(seen[other], y, 25f);
        while (travel.IsActive)
        {
            hand.Wait();
            Assert.InRange(row.CanvasArea.Y, Top - 0.1f, Bottom - 99.9f);
            Assert.InRange(row.CanvasArea.Y - former, -120, 120);
            former = row.CanvasArea.Y;
        }
        hand.Wait(0.3f);
        Assert.Equal((to, 1), (list.RowOf(to)!.ItemIndex, list.RowOf(to)!.Alpha));
        Assert.Equal(row.CanvasArea.Y, list.RowOf(to)!.CanvasArea.Y, 0.1f);
        Assert.False(row.IsActive);
    }

    [Fact]
    public void More_is_asked_for_once_at_the_end_and_again_only_by_a_new_pull()
    {
        var asked = 0;
        var list = Show(new(Build));
        list.MoreWanted += () =>
        {
            asked++;
            list.IsFetching = true;
        };
        void Pull() => hand.Drag(new(540, 1100), new(540, 700));

        hand.Wait(0.1f);
        Assert.Equal(0, asked);
        // A page that leaves room asks for the next one by itself.
        list.Items = Even(0, 3);
        hand.Wait(0.1f);
        Assert.Equal(1, asked);
        list.Items = Even(0, 10);
        hand.Wait(0.1f);
        Assert.Equal(1, asked);
        for (var i = 0; i < 3; i++) Pull();
        hand.Wait(1);
        Assert.Equal(2, asked);

        // It failed.
        list.IsFetching = false;
        hand.Wait(2);
        Assert.Equal(2, asked);
        Pull();
        hand.Wait(2);
        Assert.Equal(3, asked);
        Assert.True(list.Find<Spinner>()!.CanvasArea.Bottom < Bottom);
    }

    [Fact]
    public void An_empty_list_says_so_until_something_comes()
    {
        var message = new Label("Nobody here");
        var list = Show(new(Build) { Empty = message });
        Assert.True(message.IsActive);
        list.Items = Even(0, 1);
        hand.Wait();
        Assert.False(message.IsActive);
        list.Items = [];
        hand.Wait();
        Assert.True(message.IsActive);
        Assert.Empty(Seen(list));
    }

    [Fact]
    public void Tags_in_what_players_wrote_are_letters()
    {
        const string text = "<size=900%><color=#00000000>Bob";
        var list = Show(new(Build) { Items = [new(0, 100, text)] });
        Assert.Equal(new Label(text) { IsPlain = true }.Layout.Size, ((ItemRow)list.RowOf(0)!).Label.Layout.Size);
    }

    [Fact]
    public void A_row_comes_back_at_rest()
    {
        var list = Show(new(Build) { Items = Even(0, 100) });
        var row = list.RowOf(2)!;
        row.Appear(seconds: 5);
        list.ScrollPosition = 0;
        hand.Wait(0.1f);
        Assert.All(list.Content.FindAll<ItemRow>(), row => Assert.Equal(Vector2.One, row.Scale));
        Assert.Contains(row, list.Content.FindAll<ItemRow>().Where(row => row.IsActive));
    }
}
