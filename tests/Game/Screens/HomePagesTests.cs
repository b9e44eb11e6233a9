using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class HomePagesTests : IDisposable
{
    readonly FreshGame fresh = new();

    public HomePagesTests()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(0.5f);
    }

    public void Dispose() => fresh.Dispose();

    /// <summary>Each swipe starts on the play button, which must not react to it.</summary>
    [Theory]
    [InlineData(-190, 0, TabType.Home)]
    [InlineData(-260, 0, TabType.Guild)]
    [InlineData(260, 0, TabType.Collection)]
    [InlineData(260, 400, TabType.Home)]
    public void Long_horizontal_swipe_changes_the_page_and_presses_no_button(int distanceX, int distanceY, TabType expected)
    {
        var from = StateHome.I.PlayButton.CanvasArea.Center;
        fresh.Input.Drag(from, from + new Vector2(distanceX, distanceY));
        fresh.Input.Wait(1);
        Assert.Equal(("Home", expected), (StateManager.I.CurrentStateName, StateHome.I.Pages.Current));
        Assert.Equal([expected == TabType.Home], StateHome.I.Pages.FindAll<MainPage>().Select(page => page.IsActive));
    }

    [Fact]
    public void Page_tapped_last_is_shown_after_fast_taps_and_swipes()
    {
        var pages = StateHome.I.Pages;
        foreach (var tab in new[] { TabType.Shop, TabType.LeaderBoard, TabType.Home, TabType.Collection, TabType.Guild })
        {
            fresh.Input.Tap(pages.GetTab(tab));
            fresh.Input.Wait(0.1f);
            fresh.Input.Drag(new(200, 150), new(700, 150), frames: 3);
        }
        fresh.Input.Wait(1);
        Assert.Equal(TabType.Guild, pages.Current);
        AssertSinglePage();

        fresh.Input.Tap(pages.GetTab(TabType.Shop));
        pages.ShowHome();
        fresh.Input.Wait(1);
        Assert.True(pages.IsAtHome);
        AssertSinglePage();
    }

    [Theory]
    [InlineData(TabType.Shop)]
    [InlineData(TabType.Collection)]
    [InlineData(TabType.Guild)]
    [InlineData(TabType.LeaderBoard)]
    public void Sliding_page_leaves_its_neighbour_uncovered(TabType tab)
    {
        // A frame or a shadow may reach a little further.
        const float maxOverhang = 20;
        StateHome.I.Pages.Choose(tab);
        fresh.Input.Wait(0.1f);
        foreach (var page in StateHome.I.Pages.FindAll<HomePage>().Where(page => page.IsActive))
        {
            var bounds = page.CanvasArea;
            Assert.DoesNotContain(page.FindAll<Image>().Where(image => image.IsActive).Select(image => (image.Name, Area: GetShownArea(image))),
                shown => shown.Area.Width > 0 && (shown.Area.X < bounds.X - maxOverhang || shown.Area.Right > bounds.Right + maxOverhang));
        }

        static Rect GetShownArea(Image image)
        {
            var area = image.CanvasArea;
            for (var parent = image.FindParent<Box>(); parent is not null; parent = parent.FindParent<Box>())
                if (parent.ClipsChildren) area = area.Intersect(parent.CanvasArea);
            return area;
        }
    }

    [Fact]
    public void Tab_is_marked_as_soon_as_its_page_has_something_new_but_not_while_it_is_open()
    {
        var pages = StateHome.I.Pages;
        var marks = new List<bool> { pages.GetTab(TabType.Collection).HasDot };
        GameData.SetLevel(500);
        foreach (var tab in new[] { TabType.Home, TabType.Collection })
        {
            pages.Choose(tab);
            fresh.Input.Wait(1.5f);
            marks.Add(pages.GetTab(TabType.Collection).HasDot);
        }
        Assert.Equal([false, true, false], marks);
    }

    /// <param name="delay">Seconds until the coins are paid. The game asks the player's other devices first.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Home_shows_coins_that_were_taken_while_the_shop_was_sliding_away(float delay)
    {
        var pages = StateHome.I.Pages;
        fresh.Input.Tap(pages.GetTab(TabType.Shop));
        fresh.Input.Wait(1);
        fresh.Input.Tap(pages.GetTab(TabType.Home));
        fresh.Input.Wait(delay);
        pages.FindAll<FreeCoinsCard>().First().Find<PushButton>()!.Click();
        Assert.True(fresh.Input.WaitUntil(() => Overlay.I.Find<RewardView>() is not null, 3));
        fresh.Input.Wait(5);
        Assert.True(Stock.Coins.Count > 1000);
        Assert.Equal(Stock.Coins.Count, StateHome.I.Coins.Number.Value);
    }

    [Fact]
    public void Music_of_an_expired_reward_stops_when_a_popup_closes()
    {
        // Use silence instead of music, which takes long to render.
        var sounds = fresh.Game.Register(fresh.Game.Persistent.Add(new Sounds(new(), name => new(new SoundClip(name, 1000, 1, new short[1000])))));
        foreach (var piece in new[] { "MusicBG1", "MusicBG1 ladybirds" }) sounds.GetOrRender(piece);
        WeeklyChallengeGameEvent.DoubleCollect.Reward.Grant(30, "test");
        WeeklyChallengeGameEvent.DoubleCollect.Start();
        MusicManager.PlayMusicAtHome();
        fresh.Input.Wait(1);
        Assert.Equal("MusicBG1 ladybirds", sounds.Music.CurrentPiece);
        StateManager.I.LoadPopup(StateSetting.Id);
        fresh.Clock.UtcNow += TimeSpan.FromHours(1);
        fresh.Input.Wait(1);
        StateManager.I.ExitPopUp();
        fresh.Input.Wait(1);
        Assert.Equal("MusicBG1", sounds.Music.CurrentPiece);
    }

    /// <summary>Asserts that only one page is active, and that this page is centred and opaque.</summary>
    static void AssertSinglePage()
    {
        var page = Assert.Single(StateHome.I.Pages.FindAll<HomePage>(), page => page.IsActive);
        Assert.Equal((540f, 1f), (page.CanvasArea.Center.X, page.Alpha));
    }

    [Fact]
    public void Swipe_beyond_the_first_page_springs_back()
    {
        StateHome.I.Pages.Choose(TabType.Shop);
        fresh.Input.Wait(1);
        fresh.Input.Drag(new(200, 150), new(1000, 150));
        fresh.Input.Wait(1);
        Assert.Equal(TabType.Shop, StateHome.I.Pages.Current);
        Assert.Equal(540, StateHome.I.Pages.FindAll<HomePage>().First().CanvasArea.Center.X, 1f);
    }
}
