using Trillium.App;
using Trillium.Object3D;
using Trillium.SpecialWeek;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class TableProgressTests : IDisposable
{
    readonly FreshGame fresh = new();

    public void Dispose() => fresh.Dispose();

    [Fact]
    public void Next_game_after_a_win_has_other_pieces()
    {
        Assert.Equal((0, 20), (TableProgress.Level, TableProgress.StartIndex));
        TableProgress.OnClear(12.5f);
        TableProgress.OnClear(0);
        // The two games had 6 and 8 triples. Three quarters of these numbers, rounded down, are added to the start index.
        Assert.Equal((2, 20 + 4 + 6), (TableProgress.Level, TableProgress.StartIndex));
    }

    [Fact]
    public void Practice_table_contains_the_newest_tiles_of_the_player()
    {
        NewPackController.SetTotalPackUnlocked(5);
        TableProgress.Level = 4;
        var table = fresh.Game.Persistent.Add(new PracticeTable());
        Assert.True(table.Load());
        var kinds = table.Level!.Pieces.Select(piece => piece.Picture.Name).Distinct().ToArray();
        Assert.Equal(12, kinds.Length);
        Assert.All(NewPackController.Tiles.Where(tile => tile.CollectionID == 5), tile => Assert.Contains(tile.Icon, kinds));
    }

    /// <summary>The pieces of a game are a heap or a layout. The same rules apply to both.</summary>
    [Fact]
    public void Size_and_time_of_a_game_follow_the_rules()
    {
        for (TableProgress.Level = 1; TableProgress.Level < 40; TableProgress.Level++)
        {
            var (game, expectedTripleCount) = (TableProgress.CreateNextSetup(), LevelManager.GetObjectCountByLevel(TableProgress.Level));
            var actualTripleCount = game.Layout is { } layout ? MahjongMapCreator.GetMaps(layout).Count / 3 : game.Triples;
            Assert.InRange(actualTripleCount, expectedTripleCount * 0.6f, expectedTripleCount * 1.4f);
            Assert.Equal(LevelManager.GetTimeByLevel(TableProgress.Level) / expectedTripleCount, game.Seconds / actualTripleCount, 0.1f);
        }
    }

    [Fact]
    public void Layouts_of_a_feast_grow_over_its_days()
    {
        foreach (var feast in SpecialWeekType.All.Append(SpecialWeekBundle.Read(SpecialWeekBundle.ExampleFolder)))
        {
            var games = Enumerable.Range(0, 10).Select(day => SpecialWeekGames.Build(feast, new() { CurrentProgressLevel = 3 * day + 2 })).ToArray();
            Assert.Equal(games.Select(game => MahjongMapCreator.GetMaps(game.Layout!).Count / 3), games.Select(game => game.Triples));
            Assert.Equal(games.OrderBy(game => game.Triples), games);
            Assert.InRange(games[0].Triples, 12, 20);
            Assert.InRange(games[^1].Triples, 28, 49);
        }
    }

    /// <summary>A new day should differ from the previous one in more than the number of pieces.</summary>
    [Fact]
    public void Consecutive_days_of_a_feast_differ_in_layouts_or_obstacles()
    {
        var days = Enumerable.Range(0, 10).Select(day => string.Join(" ", Enumerable.Range(3 * day, 3)
            .Select(game => SpecialWeekGames.Build(SpecialWeekType.All[0], new() { CurrentProgressLevel = game }))
            .Select(game => $"{game.Layout?["type"]} {string.Join(" ", game.ObstacleShares)}"))).ToList();
        Assert.All(days.Zip(days.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.Equal((1, 3), (days.FindIndex(day => day.Contains("Hidden")), days.FindIndex(day => day.Contains("Linked"))));
    }

    /// <summary>With fewer kinds, successive games would look too similar.</summary>
    [Fact]
    public void Every_feast_has_enough_kinds_of_pieces() =>
        Assert.All(SpecialWeekType.All, feast => Assert.InRange(feast.Pack.ObjectList.Distinct().Count(), 16, 48));

    [Fact]
    public void Every_game_of_a_feast_shows_some_pictures_of_the_feast() => Assert.All(SpecialWeekType.All, feast =>
    {
        for (var startIndex = 0; startIndex < feast.Pack.ObjectList.Count; startIndex++)
        {
            var game = SpecialWeekGames.Build(feast, new() { StartObjectIndex = startIndex });
            Assert.InRange(game.PiecePictures.Count(kind => kind.Name.StartsWith(feast.Pack.Folders[0])), 1, 4);
        }
    });
}
