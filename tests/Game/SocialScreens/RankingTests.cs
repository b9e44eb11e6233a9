using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class RankingTests : IDisposable
{
    readonly FreshGame fresh = new();
    readonly DeviceKey key = new();

    public RankingTests()
    {
        fresh.Game.Register<ICloud>(new LocalCloud(fresh.Game.Register(new CloudHost(new SqliteDatabase(), new() { MaxNeighbours = 130 })), key));
        GameData.SetLevel(9);
        AutoLogin.Start();
        fresh.Input.Wait(3);
    }

    public void Dispose() => fresh.Dispose();

    void SetName(string name)
    {
        UserManager.I.UpdateProfile(new() { ["displayName"] = name, ["country"] = "SE" });
        fresh.Input.Wait(0.5f);
    }

    IReadOnlyList<RankingRow>? LoadRows(RankingBoard board, string country = "")
    {
        IReadOnlyList<RankingRow>? rows = null;
        fresh.Game.Scope.Run(board.Load(country, answer => rows = answer));
        fresh.Input.Wait(1);
        return rows;
    }

    [Fact]
    public void Player_with_a_name_is_ranked_by_the_current_level()
    {
        Assert.DoesNotContain(LoadRows(Rankings.I.Players)!, row => row.IsOwn);
        SetName("Anna");
        foreach (var level in new[] { 9, 20, 399 })
        {
            GameData.SetLevel(level);
            var rows = LoadRows(Rankings.I.Players)!;
            var ownRow = Assert.Single(rows, row => row.IsOwn);
            Assert.Equal((level + 1, "Anna"), (ownRow.Entry!.Value, ownRow.Entry.DisplayName));
            Assert.Equal(ownRow.Place > 100, rows.Any(row => row.Entry is null));
            var places = rows.Where(row => row.Entry is not null).Select(row => row.Place).ToArray();
            Assert.Equal(places.Order(), places);
        }
        Assert.True(LoadRows(Rankings.I.Players, "SE")!.Count < LoadRows(Rankings.I.Players)!.Count);
        Assert.All(LoadRows(Rankings.I.Players, "SE")!, row => Assert.Equal("SE", row.Entry!.FilterValue));
    }

    [Fact]
    public void New_name_is_shown_at_once_and_the_team_ranking_has_no_own_row_without_a_team()
    {
        SetName("Anna");
        Rankings.I.Push();
        Assert.Equal("Anna", LoadRows(Rankings.I.Players)!.Single(row => row.IsOwn).Entry!.DisplayName);
        SetName("Berta");
        Rankings.I.Push();
        Assert.Equal("Berta", LoadRows(Rankings.I.Players)!.Single(row => row.IsOwn).Entry!.DisplayName);
        Assert.NotEmpty(LoadRows(Rankings.I.Teams)!);
        Assert.DoesNotContain(LoadRows(Rankings.I.Teams)!, row => row.IsOwn);
    }

    [Fact]
    public void Card_of_a_player_without_a_rank_has_no_level()
    {
        bool ShowsLevel(string id)
        {
            var card = SocialPopUpManager.ShowPopUp(new PlayerCard(new(id, "Mia", "CH", Portrait.Default, Level: null)));
            fresh.Input.Wait(1);
            return card.FindAll<Label>().Any(label => label.Text == "Level");
        }
        Assert.Equal((true, false), (ShowsLevel(LoadRows(Rankings.I.Players)![0].Entry!.Uid), ShowsLevel("gone")));
    }

    [Fact]
    public void Opponents_with_invented_scores_do_not_have_names_of_real_players()
    {
        SetName("Anna");
        GameData.SetLevel(200);
        ICloud secondClient = new LocalCloud(fresh.Game.Get<CloudHost>());
        secondClient.Accounts.SignInAnonymously(bob => secondClient.Documents.Merge($"User/{bob.Value!.Id}", new() { ["displayName"] = "Bob" }, _ =>
            secondClient.Functions.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 201 }, _ => { })));
        fresh.Input.Wait(1);
        var rankedNames = LoadRows(Rankings.I.Players)!.Where(row => row.Entry is not null).Select(row => row.Entry!.DisplayName).ToList();
        Assert.Contains("Bob", rankedNames);

        SocialAdapter.I.GetAroundUsers(29);
        fresh.Input.Wait(1);
        var opponents = SocialAdapter.I.GetAroundUsers(29).Select(user => user.DisplayName).ToList();
        Assert.DoesNotContain("Bob", opponents);
        Assert.Equal(29, opponents.Distinct().Count());
        Assert.NotEmpty(opponents.Intersect(rankedNames));
    }

    [Fact]
    public void Ranking_reports_a_lost_connection_and_reloads_by_itself()
    {
        SetName("Anna");
        var cloud = fresh.Game.Get<ICloud>();
        fresh.Game.Register<ICloud>(new FailingCloud((LocalCloud)cloud) { IsOffline = true, Address = "http://me:secret@friends:5200/game" });
        var layer = new RankingLayer();
        fresh.Game.Root.Add(new Canvas { Children = [layer] });
        layer.Open();
        fresh.Input.Wait(1);
        var (placeholder, list) = (layer.FindAll<PlaceholderPanel>().Single(), layer.FindAll<ListView<RankingRow>>().Single());
        Assert.True(placeholder.Active);
        Assert.Contains(placeholder.FindAll<Label>(), label => label.Text.Contains(">http://friends:5200<"));
        fresh.Game.Register(cloud);
        fresh.Input.Wait(2);
        Assert.False(placeholder.Active);
        Assert.NotEmpty(list.Items);
        // If the connection is lost again, the rows that were already loaded remain visible.
        fresh.Game.Register<ICloud>(new FailingCloud((LocalCloud)cloud) { IsOffline = true });
        fresh.Input.Wait(2);
        Assert.False(placeholder.Active);
        Assert.NotEmpty(list.Items);
    }

    [Fact]
    public void Previous_ranking_stays_until_another_one_has_loaded()
    {
        SetName("Anna");
        var layer = new RankingLayer();
        fresh.Game.Root.Add(new Canvas { Children = [layer] });
        layer.Open();
        fresh.Input.Wait(1);
        var list = layer.FindAll<ListView<RankingRow>>().Single();
        var players = list.Items;
        layer.Find<SegmentedControl>()!.Select(1);
        for (var frame = 0; frame < 60; frame++)
        {
            Assert.NotEmpty(list.Items);
            // Scrolling creates more rows, which must not show players as teams.
            list.ScrollPosition = 0;
            fresh.Input.Wait();
            Assert.DoesNotContain(list.FindAll<TeamRow>(), row => row.IsActive && players.Contains(row.Item));
        }
        Assert.NotEqual(players, list.Items);
    }

    [Fact]
    public void Player_whose_account_was_deleted_gets_a_new_one()
    {
        SetName("Anna");
        ICloud secondClient = new LocalCloud(fresh.Game.Get<CloudHost>(), key);
        secondClient.Functions.Call("generateAccessToken", new() { ["uid"] = LoginManager.CurrentUser!.Id }, token =>
            secondClient.Accounts.SignIn(token.Value!.GetString("accessToken"), _ => secondClient.Functions.Call("deleteAccount", [], _ => { })));
        fresh.Input.Wait(1);
        SetName("Berta");
        fresh.Input.Wait(5);
        SetName("Berta");
        var name = "";
        FirestoreManager.I.GetData(Collection.User, LoginManager.CurrentUser!.Id, answer => name = answer.Value!.Fields.GetString("displayName"));
        fresh.Input.Wait(1);
        Assert.Equal("Berta", name);
    }

    [Fact]
    public void Returning_player_is_ranked_without_opening_the_ranking()
    {
        SetName("Anna");
        var account = LoginManager.CurrentUser!.Id;
        using var nextGame = new FreshGame();
        nextGame.Game.Register<ICloud>(new LocalCloud(fresh.Game.Get<CloudHost>(), key));
        GameData.SetLevel(9);
        LastLoginInfo.Saved = new(SignInType.Guest, account);
        AutoLogin.Start();
        nextGame.Input.Wait(4);
        var rank = -1;
        LeaderboardManager.I.GetRank(Leaderboards.Players, callback: answer => rank = answer.Value);
        nextGame.Input.Wait(1);
        Assert.True(rank >= 0);
    }
}
