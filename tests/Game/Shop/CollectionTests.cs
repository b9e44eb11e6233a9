using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Pieces, pictures, and the places that they open.</summary>
public sealed class CollectionTests : IDisposable
{
    readonly FreshGame fresh = new(seed: 3);

    static IReadOnlyList<CollectionItemData> Items => ThemeManager.I.Items;

    public void Dispose() => fresh.Dispose();

    void Restart()
    {
        fresh.Game.Pause(true);
        fresh.Restart();
    }

    static void FindAllPieces(CollectionItemData theme) => ThemeManager.I.AddPieces(theme, CollectionItemData.PieceCount);

    [Fact]
    public void Two_chests_a_day_finish_the_first_picture_in_about_twelve_days()
    {
        GameData.SetLevel(20);
        var days = 0;
        for (var season = 0; season < 20; season++)
        {
            new Stored<string>("CollectionTheme", "", StorageScope.Pieces).Delete();
            _ = new Game { Time = fresh.Clock, Random = new(season) };
            GameData.SetLevel(20);
            for (; ThemeManager.I.Claimable is null; days++)
            {
                for (var chest = 0; chest < 2; chest++) ThemeManager.I.Draw();
                fresh.Clock.Advance(TimeSpan.FromDays(1));
            }
            // All pieces belong to the first picture, and the next one is unlocked whatever the level.
            Assert.Equal(CollectionItemData.PieceCount, Items.Sum(theme => theme.TotalCollectedPieces));
            Assert.Equal([ThemeStatus.Progress, ThemeStatus.Lock], Items.Skip(2).Take(2).Select(theme => theme.Status));
        }
        Assert.InRange(days / 20f, 9, 17);
    }

    [Fact]
    public void Picture_unlocked_before_its_level_is_still_unlocked_after_a_restart()
    {
        GameData.SetLevel(20);
        FindAllPieces(Items[1]);
        Restart();
        Assert.Equal([ThemeStatus.Progress, ThemeStatus.Lock], Items.Skip(2).Take(2).Select(theme => theme.Status));
    }

    sealed class Dice : Random
    {
        public int Roll { get; set; }
        public override int Next(int maxValue) => Math.Min(Roll, maxValue - 1);
    }

    /// <param name="owned">The pieces of the only unlocked picture that were found on earlier days.</param>
    /// <param name="today">The pieces found today.</param>
    [Theory]
    [InlineData(0, 0, 70)]
    [InlineData(0, 1, 10)]
    [InlineData(0, 2, 5)]
    [InlineData(0, 3, 5)]
    [InlineData(5, 0, 40)]
    [InlineData(5, 1, 5)]
    [InlineData(4, 2, 2)]
    [InlineData(7, 0, 30)]
    [InlineData(7, 1, 2)]
    [InlineData(6, 2, 1)]
    public void Pieces_are_rarer_after_others_on_the_same_day_and_towards_the_end(int owned, int today, int percent)
    {
        var dice = new Dice();
        fresh.Game.Random = dice;
        GameData.SetLevel(Items[1].LevelUnlock - 2);
        Assert.Null(ThemeManager.I.Draw());
        GameData.SetLevel(Items[1].LevelUnlock - 1);
        ThemeManager.I.AddPieces(Items[1], owned);
        for (var i = 0; i < today; i++) Assert.NotNull(ThemeManager.I.Draw());
        dice.Roll = percent;
        Assert.Null(ThemeManager.I.Draw());
        dice.Roll = percent - 1;
        Assert.NotNull(ThemeManager.I.Draw());
    }

    [Fact]
    public void Win_that_unlocks_a_picture_is_tracked()
    {
        List<string> events = [];
        fresh.Game.Register<IAnalytics>(new RecordingAnalytics(events));
        for (var won = 6; won < 9; won++)
        {
            GameData.SetLevel(won);
            events.Add($"{won}");
            Features.I.Get<CollectionFeature>().OnLevelEnd(new(won, LevelOutcome.Won, 0));
            Features.I.Get<CollectionFeature>().OnLevelEnd(new(won + 1, LevelOutcome.Lost, 0));
        }
        Assert.Equal(["6", "7", "background_unlock product_id=trillium glade", "8"], events);
    }

    [Fact]
    public void Piece_is_saved_as_soon_as_its_chest_is_opened()
    {
        GameData.SetLevel(20);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest - 1);
        Assert.IsType<StateChest>(Features.I.Get<LevelChest>().Open());
        StateManager.I.ExitPopUpAll();
        PopUp? opened = null;
        for (var day = 0; opened is not StateNewPiece; day++)
        {
            Assert.True(day < 50, "No chest holds a piece");
            fresh.Clock.Advance(TimeSpan.FromDays(1));
            GameData.ResetLevelChestProgress();
            GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest);
            opened = Features.I.Get<LevelChest>().Open();
            if (opened is StateOpenChest) opened.OnKeyBack();
        }
        Assert.Equal(0, GameData.GetLevelChestRewardNext());

        // Restart before the piece has been placed in its picture.
        Restart();
        Assert.Equal(1, Items.Sum(theme => theme.TotalCollectedPieces));
        Assert.Equal(0, GameData.GetLevelChestRewardNext());
    }

    [Fact]
    public void Complete_picture_is_paid_once_and_can_then_be_selected()
    {
        GameData.SetLevel(20);
        var (glade, coins) = (Items[1], Stock.Coins.Count);
        ThemeManager.I.AddPieces(glade, 8);
        Assert.False(ThemeManager.I.Claim(glade));
        FindAllPieces(glade);
        ThemeManager.I.Select(glade);
        Assert.Equal("garden", Places.I.Home.Name);

        Assert.True(ThemeManager.I.Claim(glade));
        Assert.False(ThemeManager.I.Claim(glade));
        Assert.Equal((coins + glade.Reward.Quantity, "garden"), (Stock.Coins.Count, Places.I.Home.Name));
        ThemeManager.I.Select(glade);
        Restart();
        Assert.Equal(("glade", "glade"), (Places.I.Home.Name, Places.I.FindForLevel(51).Name));
    }

    [Fact]
    public void Complete_picture_can_be_claimed_and_selected_on_its_page()
    {
        GameData.SetLevel(20);
        FindAllPieces(Items[1]);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.Pages.Choose(TabType.Collection);
        fresh.Input.Wait(2);
        Tap(StateHome.I, "CLAIM");
        Assert.Equal(1000 + Items[1].Reward.Quantity, Stock.Coins.Count);
        Tap(StateManager.I.ShowingPopups[^1], "PLAY HERE");
        Assert.Equal("glade", Places.I.Home.Name);
        Assert.Equal("rabbit", StateHome.I.Find<ButtonAnimal>()!.Find<AnimalPuppet>()!.Name);

        StateHome.I.Pages.Choose(TabType.Collection);
        fresh.Input.Wait(2);
        Tap(StateHome.I, "CHOOSE");
        Assert.Equal("garden", Places.I.Home.Name);

        void Tap(GameState screen, string text)
        {
            fresh.Input.Tap(screen.FindAll<PushButton>().First(button => button.IsActive && button.Text == text));
            fresh.Input.Wait(2);
        }
    }

    [Fact]
    public void Badge_of_an_unclaimed_picture_returns_after_the_page_was_left()
    {
        GameData.SetLevel(20);
        FindAllPieces(Items[1]);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        var pages = StateHome.I.Pages;
        List<bool> badges = [pages.GetTab(TabType.Collection).HasDot];
        foreach (var tab in new[] { TabType.Collection, TabType.Home })
        {
            pages.Choose(tab);
            fresh.Input.Wait(2);
            badges.Add(pages.GetTab(TabType.Collection).HasDot);
        }
        Assert.Equal([true, false, true], badges);
    }

    [Fact]
    public void Repeated_taps_on_a_card_pay_its_picture_once()
    {
        GameData.SetLevel(500);
        FindAllPieces(Items[1]);
        FindAllPieces(Items[3]);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.Pages.Choose(TabType.Collection);
        var coins = Stock.Coins.Count;
        var claim = StateHome.I.FindAll<ThemeCard>().First(card => card.Name == Items[3].ThemeTitle).Find<PushButton>()!;
        for (var i = 0; i < 5; i++) claim.Click();

        Assert.Equal(coins + Items[3].Reward.Quantity, Stock.Coins.Count);
        Assert.IsType<StateThemeReward>(Assert.Single(StateManager.I.ShowingPopups));
        Assert.Equal(Items[3], StateHome.I.Find<Easel>()!.Theme);
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("nonsense,1023,,7", 12)]
    [InlineData("0,99999999999,511,0,0,0,0,0,0,0,0,0,0,0,0,0,511,511", 9)]
    public void Damaged_progress_loses_only_the_damaged_values(string stored, int pieces)
    {
        new Stored<string>("CollectionTheme", "", StorageScope.Pieces).Value = stored;
        new Stored<int>("ThemeSelected", 0, StorageScope.Account).Value = 77;
        Restart();
        Assert.Equal(pieces, Items.Sum(theme => theme.TotalCollectedPieces));
        Assert.Equal("garden", Places.I.Home.Name);
    }

    [Fact]
    public void Damaged_daily_count_does_not_prevent_opening_a_chest()
    {
        GameData.SetLevel(20);
        ThemeManager.I.Draw();
        new Stored<int>("DailyThemeAmount", 0, StorageScope.Account).Value = -1;
        ThemeManager.I.Draw();
    }

    [Theory]
    [InlineData(false, "glade")]
    [InlineData(true, "garden")]
    public void Selected_place_returns_after_the_season_unless_another_one_was_selected(bool choosesGarden, string after)
    {
        GameData.SetLevel(20);
        FindAllPieces(Items[1]);
        ThemeManager.I.Claim(Items[1]);
        ThemeManager.I.Select(Items[1]);

        fresh.Clock.Date = new(2026, 12, 20);
        Restart();
        Assert.Equal("garden-winter", Places.I.Home.Name);
        if (choosesGarden) ThemeManager.I.Select(Items[0]);
        Restart();
        Assert.Equal("garden-winter", Places.I.Home.Name);

        fresh.Clock.Date = new(2027, 1, 20);
        Restart();
        Assert.Equal(after, Places.I.Home.Name);
    }
}
