using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests the collection: players find pieces of pictures in chests. A complete picture earns a reward and a new background.</summary>
public sealed class CollectionTests : IDisposable
{
    readonly FreshGame fresh = new(seed: 3);

    static IReadOnlyList<CollectionItemData> Pictures => ThemeManager.I.Items;

    public void Dispose() => fresh.Dispose();

    void Restart()
    {
        fresh.Game.RaisePaused(true);
        fresh.Restart();
    }

    static void AddAllPieces(CollectionItemData picture) => ThemeManager.I.AddPieces(picture, CollectionItemData.PieceCount);

    [Fact]
    public void Two_chests_a_day_finish_the_second_picture_in_about_twelve_days()
    {
        GameData.SetLevel(20);
        var totalDays = 0;
        for (var seed = 0; seed < 20; seed++)
        {
            new Stored<string>("CollectionTheme", "", StorageScope.Pieces).Delete();
            _ = new Game { Time = fresh.Clock, Random = new(seed) };
            GameData.SetLevel(20);
            for (; ThemeManager.I.ClaimableItem is null; totalDays++)
            {
                for (var chest = 0; chest < 2; chest++) ThemeManager.I.DrawPiece();
                fresh.Clock.Advance(TimeSpan.FromDays(1));
            }
            // Only pieces of the second picture were found. The next one is unlocked, although the player's level is too low for it.
            Assert.Equal(CollectionItemData.PieceCount, Pictures.Sum(picture => picture.TotalCollectedPieces));
            Assert.Equal([ThemeStatus.Progress, ThemeStatus.Lock], Pictures.Skip(2).Take(2).Select(picture => picture.Status));
        }
        Assert.InRange(totalDays / 20f, 9, 17);
    }

    [Fact]
    public void Picture_unlocked_before_its_level_is_still_unlocked_after_a_restart()
    {
        GameData.SetLevel(20);
        AddAllPieces(Pictures[1]);
        Restart();
        Assert.Equal([ThemeStatus.Progress, ThemeStatus.Lock], Pictures.Skip(2).Take(2).Select(picture => picture.Status));
    }

    sealed class FixedRandom : Random
    {
        public int NextValue { get; set; }
        public override int Next(int maxValue) => Math.Min(NextValue, maxValue - 1);
    }

    /// <param name="earlierPieces">Number of pieces found on earlier days.</param>
    /// <param name="piecesToday">Number of pieces found today.</param>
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
    public void Pieces_are_rarer_after_others_on_the_same_day_and_when_few_are_missing(int earlierPieces, int piecesToday, int chancePercent)
    {
        var random = new FixedRandom();
        fresh.Game.Random = random;
        GameData.SetLevel(Pictures[1].LevelUnlock - 2);
        Assert.Null(ThemeManager.I.DrawPiece());
        GameData.SetLevel(Pictures[1].LevelUnlock - 1);
        ThemeManager.I.AddPieces(Pictures[1], earlierPieces);
        for (var i = 0; i < piecesToday; i++) Assert.NotNull(ThemeManager.I.DrawPiece());
        random.NextValue = chancePercent;
        Assert.Null(ThemeManager.I.DrawPiece());
        random.NextValue = chancePercent - 1;
        Assert.NotNull(ThemeManager.I.DrawPiece());
    }

    [Fact]
    public void Win_that_unlocks_a_picture_is_tracked()
    {
        List<string> events = [];
        fresh.Game.Register<IAnalytics>(new RecordingAnalytics(events));
        for (var level = 6; level < 9; level++)
        {
            GameData.SetLevel(level);
            events.Add($"{level}");
            Features.I.Get<CollectionFeature>().OnLevelEnd(new(level, LevelOutcome.Won, 0));
            Features.I.Get<CollectionFeature>().OnLevelEnd(new(level + 1, LevelOutcome.Lost, 0));
        }
        Assert.Equal(["6", "7", "background_unlock product_id=trillium glade", "8"], events);
    }

    [Fact]
    public void Piece_is_saved_as_soon_as_its_chest_is_opened()
    {
        GameData.SetLevel(20);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest - 1);
        Features.I.Get<LevelChest>().Open();
        Assert.IsType<StateChest>(StateManager.I.ShowingPopups[^1]);
        StateManager.I.ExitPopUpAll();
        PopUp? opened = null;
        for (var day = 0; opened is not StateNewPiece; day++)
        {
            Assert.True(day < 50, "No chest holds a piece");
            fresh.Clock.Advance(TimeSpan.FromDays(1));
            GameData.ResetLevelChestProgress();
            GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest);
            Features.I.Get<LevelChest>().Open();
            opened = StateManager.I.ShowingPopups[^1];
            if (opened is StateOpenChest) opened.OnKeyBack();
        }
        Assert.Equal(0, GameData.GetLevelChestRewardNext());

        // Restart before the animation has placed the piece in its picture.
        Restart();
        Assert.Equal(1, Pictures.Sum(picture => picture.TotalCollectedPieces));
        Assert.Equal(0, GameData.GetLevelChestRewardNext());
    }

    [Fact]
    public void Complete_picture_is_paid_once_and_can_then_be_selected()
    {
        GameData.SetLevel(20);
        var (glade, coins) = (Pictures[1], Stock.Coins.Count);
        ThemeManager.I.AddPieces(glade, 8);
        Assert.False(ThemeManager.I.Claim(glade));
        AddAllPieces(glade);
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
    public void Complete_picture_can_be_claimed_and_selected_on_the_collection_page()
    {
        GameData.SetLevel(20);
        AddAllPieces(Pictures[1]);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.Pages.Choose(TabType.Collection);
        fresh.Input.Wait(2);
        Tap(StateHome.I, "CLAIM");
        Assert.Equal(1000 + Pictures[1].Reward.Quantity, Stock.Coins.Count);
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
    public void Reward_of_a_chosen_picture_leaves_the_play_button_readable()
    {
        GameData.SetLevel(20);
        IAds.I!.ShowBannerOnEnter();
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.Pages.Choose(TabType.Collection);
        fresh.Input.Wait(2);
        var popUp = StateManager.I.Open(new StateThemeReward(Pictures[1]));
        fresh.Input.Wait(2);
        fresh.Input.Tap(popUp.FindAll<PushButton>().First(button => button.Text == "PLAY HERE"));
        fresh.Input.Wait(0.1f);

        var playButton = StateHome.I.Find<RewardTargetCanvas>()!.Find<PushButton>()!.CanvasArea;
        Assert.Equal(Canvas.DesignSize.X / 2, playButton.Center.X, 1f);
        Assert.False(Overlay.I.Find<RewardView>()!.AmountLabel.CanvasArea.IntersectsWith(playButton));
    }

    [Fact]
    public void Badge_of_an_unclaimed_picture_returns_after_the_page_was_left()
    {
        GameData.SetLevel(20);
        AddAllPieces(Pictures[1]);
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
        AddAllPieces(Pictures[1]);
        AddAllPieces(Pictures[3]);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.Pages.Choose(TabType.Collection);
        var coins = Stock.Coins.Count;
        var claimButton = StateHome.I.FindAll<ThemeCard>().First(card => card.Name == Pictures[3].ThemeTitle).Find<PushButton>()!;
        for (var i = 0; i < 5; i++) claimButton.Click();

        Assert.Equal(coins + Pictures[3].Reward.Quantity, Stock.Coins.Count);
        Assert.IsType<StateThemeReward>(Assert.Single(StateManager.I.ShowingPopups));
        Assert.Equal(Pictures[3], StateHome.I.Find<Easel>()!.Theme);
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("nonsense,1023,,7", 12)]
    [InlineData("0,99999999999,511,0,0,0,0,0,0,0,0,0,0,0,0,0,511,511", 9)]
    public void Damaged_progress_loses_only_the_damaged_values(string stored, int pieces)
    {
        new Stored<string>("CollectionTheme", "", StorageScope.Pieces).Value = stored;
        GameData.SetThemeSelected(77);
        Restart();
        Assert.Equal(pieces, Pictures.Sum(picture => picture.TotalCollectedPieces));
        Assert.Equal("garden", Places.I.Home.Name);
    }

    [Fact]
    public void Chests_still_contain_pieces_if_the_daily_count_is_damaged()
    {
        fresh.Game.Random = new FixedRandom();
        GameData.SetLevel(20);
        ThemeManager.I.DrawPiece();
        Storage.I.SetText("DailyThemeAmount", "-1");
        Assert.NotNull(ThemeManager.I.DrawPiece());
    }

    /// <param name="choice">Index of the picture that the player selects during the season; null for none.</param>
    [Theory]
    [InlineData(null, "garden-winter", "glade")]
    [InlineData(0, "garden-winter", "garden")]
    [InlineData(1, "glade", "glade")]
    public void Season_hides_only_a_place_that_was_selected_before_it(int? choice, string placeInSeason, string placeAfterwards)
    {
        GameData.SetLevel(20);
        AddAllPieces(Pictures[1]);
        ThemeManager.I.Claim(Pictures[1]);
        ThemeManager.I.Select(Pictures[1]);

        fresh.Clock.UtcNow = new(2026, 12, 20);
        Restart();
        Assert.Equal("garden-winter", Places.I.Home.Name);
        if (choice is { } index) ThemeManager.I.Select(Pictures[index]);
        foreach (var (date, place) in new (DateTime, string)[]
        {
            (new(2027, 1, 3), placeInSeason), (new(2027, 1, 20), placeAfterwards), (new(2027, 12, 20), "garden-winter"),
        })
        {
            fresh.Clock.UtcNow = date;
            Restart();
            Assert.Equal(place, Places.I.Home.Name);
        }
    }

    /// <summary>Earlier versions replaced the selected picture by the first one during a season, and did not store when it was selected.</summary>
    /// <param name="replaced">Index of the picture that was replaced; 0 for none.</param>
    [Theory]
    [InlineData(0, 1, "garden-winter")]
    [InlineData(1, 0, "glade")]
    public void Place_selected_with_an_earlier_version_is_kept(int selected, int replaced, string placeInSeason)
    {
        GameData.SetLevel(20);
        AddAllPieces(Pictures[1]);
        ThemeManager.I.Claim(Pictures[1]);
        fresh.Clock.UtcNow = new(2026, 12, 20);
        Restart();
        new Stored<string>("ThemeSeason", "", StorageScope.Account).Value = SpecialThemeManager.I.CurrentTheme!.Folder;
        Storage.I.SetText("ThemeSelected", $"{selected}");
        if (replaced > 0) Storage.I.SetText("ThemeBeforeSeason", $"{replaced}");
        Restart();
        Assert.Equal(placeInSeason, Places.I.Home.Name);
        fresh.Clock.UtcNow = new(2027, 1, 20);
        Restart();
        Assert.Equal("glade", Places.I.Home.Name);
        // A new selection replaces it.
        ThemeManager.I.Select(Pictures[0]);
        Assert.Equal("garden", Places.I.Home.Name);
    }
}
