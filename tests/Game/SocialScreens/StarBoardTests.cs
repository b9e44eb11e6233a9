using Trillium.App;
using Trillium.Cloud;
using Trillium.Ports;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>Tests the monthly ranking by stars.</summary>
public sealed class StarBoardTests
{
    [Fact]
    public void Stars_count_once_and_not_for_the_next_month_even_if_the_connection_fails()
    {
        using var fresh = new FreshGame();
        var clock = fresh.Clock;
        var host = new CloudHost(new SqliteDatabase(), new(), clock);
        var cloud = new FailingCloud(new(host));
        fresh.Game.Register<ICloud>(cloud);
        GameData.SetLevel(9);
        AutoLogin.Start();
        fresh.Input.Wait(3);
        UserManager.I.UpdateProfile(new() { ["displayName"] = "Anna", ["country"] = "SE" });
        fresh.Input.Wait(1);
        var board = Rankings.I.Stars;

        board.Collect(30);
        cloud.RequestsBeforeFailure = 0;
        LoadRows();
        board.Collect(12);
        Assert.Equal(42, LoadRows()!.Single().Entry!.Value);
        Assert.Equal(42, LoadRows()!.Single().Entry!.Value);
        // Leaving the ranking before the cloud has answered does not cancel the upload of the stars.
        board.Collect(8);
        fresh.Game.Scope.Run(board.Load("", _ => { })).Cancel();
        Assert.Equal(50, LoadRows()!.Single().Entry!.Value);
        // Stars won during an upload are not lost.
        board.Collect(4);
        fresh.Game.Scope.Run(board.Push());
        board.Collect(6);
        Assert.Equal(60, LoadRows()!.Single().Entry!.Value);

        board.Collect(7);
        clock.Advance(StarBoard.GetSeasonEnd(clock.GetUtcNow()) - clock.GetUtcNow() + TimeSpan.FromHours(1));
        board.Collect(5);
        Assert.Equal(5, LoadRows()!.Single().Entry!.Value);
        IReadOnlyList<SeasonalHistory> seasons = [];
        LeaderboardManager.I.LoadHistory(board.Id, callback: answer => seasons = answer.Value!);
        fresh.Input.Wait(1);
        IReadOnlyList<RankingRow>? rows = null;
        fresh.Game.Scope.Run(board.Load(seasons.Single(), answer => rows = answer));
        fresh.Input.Wait(1);
        Assert.Equal((60, true), (rows!.Single().Entry!.Value, rows!.Single().IsOwn));
        Assert.Equal("Mar 2025", StarBoard.GetName(seasons.Single().StartTime));

        IReadOnlyList<RankingRow>? LoadRows()
        {
            IReadOnlyList<RankingRow>? loadedRows = null;
            clock.Advance(TimeSpan.FromSeconds(2));
            fresh.Game.Scope.Run(board.Load("", answer => loadedRows = answer));
            fresh.Input.Wait(1);
            return loadedRows;
        }
    }
}
