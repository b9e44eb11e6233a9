using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Shop;

namespace Trillium.Tests;

/// <summary>Pieces, pictures, and the places that they open.</summary>
public sealed class CollectionTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly HandClock clock = new();
    Game game = null!;

    public CollectionTests() => Start();

    static IReadOnlyList<CollectionItemData> Items => ThemeManager.I.Items;

    public void Dispose()
    {
        game.Pause(true);
        folder.Dispose();
    }

    /// <summary>Closes the game, if it runs, and opens it anew.</summary>
    void Start()
    {
        game?.Pause(true);
        game = new() { Time = clock, Random = new(3) };
        Program.Register(game, new StartOptions { DataFolder = folder.Path });
    }

    static void Finish(CollectionItemData theme) => ThemeManager.I.Fill(theme, CollectionItemData.Pieces);

    [Fact]
    public void Two_chests_a_day_finish_the_first_picture_in_about_twelve_days()
    {
        GameData.SetLevel(20);
        var days = 0;
        for (var season = 0; season < 20; season++)
        {
            new Stored<string>("CollectionTheme", "", Fate.Device).Delete();
            game = new() { Time = clock, Random = new(season) };
            GameData.SetLevel(20);
            for (; ThemeManager.I.Claimable is null; days++)
            {
                for (var chest = 0; chest < 2; chest++) ThemeManager.I.Draw();
                clock.Pass(TimeSpan.FromDays(1));
            }
            // All that is open is found; what is locked must wait.
            Assert.Null(ThemeManager.I.Draw());
            Assert.Equal(CollectionItemData.Pieces, Items.Sum(theme => theme.TotalCollectedPieces));
        }
        Assert.InRange(days / 20f, 9, 17);
    }

    [Fact]
    public void A_piece_is_the_players_as_soon_as_its_chest_is_open()
    {
        GameData.SetLevel(20);
        StateManager.I.Begin("Home", enters: true);
        PopUp opened;
        do
        {
            clock.Pass(TimeSpan.FromDays(1));
            GameData.IncreaseLevelChestProgress(Constant.LevelChestRewardTime);
            opened = Features.I.Get<LevelChest>().Open();
        }
        while (opened is not StateNewPiece);
        Assert.Equal(0, GameData.GetLevelChestRewardNext());

        // Nobody waits until it lies.
        Start();
        Assert.Equal(1, Items.Sum(theme => theme.TotalCollectedPieces));
        Assert.Equal(0, GameData.GetLevelChestRewardNext());
    }

    [Fact]
    public void A_whole_picture_pays_once_and_can_then_be_chosen()
    {
        GameData.SetLevel(20);
        var (glade, coins) = (Items[1], Stock.Coins.Count);
        ThemeManager.I.Fill(glade, 8);
        Assert.False(ThemeManager.I.Claim(glade));
        Finish(glade);
        ThemeManager.I.Select(glade);
        Assert.Equal("garden", Places.I.Home.Name);

        Assert.True(ThemeManager.I.Claim(glade));
        Assert.False(ThemeManager.I.Claim(glade));
        Assert.Equal(coins + glade.Reward.Quantity, Stock.Coins.Count);
        ThemeManager.I.Select(glade);
        Start();
        Assert.Equal(("glade", "glade"), (Places.I.Home.Name, Places.I.OfLevel(51).Name));
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("nonsense,1023,,7", 12)]
    [InlineData("0,99999999999,511,0,0,0,0,0,0,0,511,511", 9)]
    public void Damaged_progress_costs_no_more_than_what_is_damaged(string stored, int pieces)
    {
        new Stored<string>("CollectionTheme", "", Fate.Device).Value = stored;
        new Stored<int>("ThemeSelected", 0, Fate.Device).Value = 77;
        Start();
        Assert.Equal(pieces, Items.Sum(theme => theme.TotalCollectedPieces));
        Assert.Equal("garden", Places.I.Home.Name);
    }

    [Theory]
    [InlineData(false, "glade")]
    [InlineData(true, "garden")]
    public void The_chosen_place_comes_back_after_the_season_unless_the_player_chose_anew(bool choosesGarden, string after)
    {
        GameData.SetLevel(20);
        Finish(Items[1]);
        ThemeManager.I.Claim(Items[1]);
        ThemeManager.I.Select(Items[1]);

        clock.Date = new(2026, 12, 20);
        Start();
        Assert.Equal("garden-winter", Places.I.Home.Name);
        if (choosesGarden) ThemeManager.I.Select(Items[0]);
        Start();
        Assert.Equal("garden-winter", Places.I.Home.Name);

        clock.Date = new(2027, 1, 20);
        Start();
        Assert.Equal(after, Places.I.Home.Name);
    }
}
