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
        fresh.Game.Register<ICloud>(new LocalCloud(fresh.Game.Register(new CloudHost(new SqliteDatabase(), new() { NeighbourCount = 130 })), key));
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

    IReadOnlyList<RankingRow>? Load(RankingBoard board, string country = "")
    {
        IReadOnlyList<RankingRow>? rows = null;
        fresh.Game.Scope.Run(board.Load(country, answer => rows = answer));
        fresh.Input.Wait(1);
        return rows;
    }

    [Fact]
    public void Player_with_a_name_is_ranked_by_the_current_level()
    {
        Assert.DoesNotContain(Load(Rankings.I.Players)!, row => row.IsOwn);
        SetName("Anna");
        foreach (var level in new[] { 9, 20, 399 })
        {
            GameData.SetLevel(level);
            var rows = Load(Rankings.I.Players)!;
            var own = Assert.Single(rows, row => row.IsOwn);
            Assert.Equal((level + 1, "Anna"), (own.Entry!.Value, own.Entry.DisplayName));
            Assert.Equal(own.Place > 100, rows.Any(row => row.Entry is null));
            var places = rows.Where(row => row.Entry is not null).Select(row => row.Place).ToArray();
            Assert.Equal(places.Order(), places);
        }
        Assert.True(Load(Rankings.I.Players, "SE")!.Count < Load(Rankings.I.Players)!.Count);
        Assert.All(Load(Rankings.I.Players, "SE")!, row => Assert.Equal("SE", row.Entry!.FilterValue));
    }

    [Fact]
    public void New_name_is_shown_at_once_and_the_team_ranking_has_no_own_row_without_a_team()
    {
        SetName("Anna");
        Rankings.I.Push();
        Assert.Equal("Anna", Load(Rankings.I.Players)!.Single(row => row.IsOwn).Entry!.DisplayName);
        SetName("Berta");
        Rankings.I.Push();
        Assert.Equal("Berta", Load(Rankings.I.Players)!.Single(row => row.IsOwn).Entry!.DisplayName);
        Assert.NotEmpty(Load(Rankings.I.Teams)!);
        Assert.DoesNotContain(Load(Rankings.I.Teams)!, row => row.IsOwn);
    }

    [Fact]
    public void Opponents_with_invented_scores_do_not_have_names_of_real_players()
    {
        SetName("Anna");
        GameData.SetLevel(200);
        ICloud other = new LocalCloud(fresh.Game.Get<CloudHost>());
        other.Accounts.SignInAnonymously(bob => other.Documents.Merge($"User/{bob.Value!.Id}", new() { ["displayName"] = "Bob" }, _ =>
            other.Functions.Call("pushLeaderboardData", new() { ["leaderboardId"] = Leaderboards.Players, ["value"] = 201 }, _ => { })));
        fresh.Input.Wait(1);
        var near = Load(Rankings.I.Players)!.Where(row => row.Entry is not null).Select(row => row.Entry!.DisplayName).ToList();
        Assert.Contains("Bob", near);

        SocialAdapter.I.GetAroundUsers(29);
        fresh.Input.Wait(1);
        var runners = SocialAdapter.I.GetAroundUsers(29).Select(user => user.DisplayName).ToList();
        Assert.DoesNotContain("Bob", runners);
        Assert.Equal(29, runners.Distinct().Count());
        Assert.NotEmpty(runners.Intersect(near));
    }

    [Fact]
    public void Ranking_reports_a_lost_connection_and_reloads_by_itself()
    {
        SetName("Anna");
        var cloud = fresh.Game.Get<ICloud>();
        fresh.Game.Register<ICloud>(new FailingCloud((LocalCloud)cloud) { IsOffline = true });
        var layer = new RankingLayer();
        fresh.Game.Root.Add(new Canvas { Children = [layer] });
        layer.Open();
        fresh.Input.Wait(1);
        var (placeholder, list) = (layer.FindAll<PlaceholderPanel>().Single(), layer.FindAll<ListView<RankingRow>>().Single());
        Assert.True(placeholder.Active);
        fresh.Game.Register(cloud);
        fresh.Input.Wait(2);
        Assert.False(placeholder.Active);
        Assert.NotEmpty(list.Items);
        // Rows that were loaded remain visible.
        fresh.Game.Register<ICloud>(new FailingCloud((LocalCloud)cloud) { IsOffline = true });
        fresh.Input.Wait(2);
        Assert.False(placeholder.Active);
        Assert.NotEmpty(list.Items);
    }

    [Fact]
    public void Player_whose_account_was_deleted_gets_a_new_one()
    {
        SetName("Anna");
        ICloud other = new LocalCloud(fresh.Game.Get<CloudHost>(), key);
        other.Functions.Call("generateAccessToken", new() { ["uid"] = LoginManager.CurrentUser!.Id }, token =>
            other.Accounts.SignIn(token.Value!.GetString("accessToken"), _ => other.Functions.Call("deleteAccount", [], _ => { })));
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
        using var next = new FreshGame();
        next.Game.Register<ICloud>(new LocalCloud(fresh.Game.Get<CloudHost>(), key));
        GameData.SetLevel(9);
        LastLoginInfo.Saved = new(SignInType.Guest, account);
        AutoLogin.Start();
        next.Input.Wait(4);
        var place = -1;
        LeaderboardManager.I.GetRank(Leaderboards.Players, callback: answer => place = answer.Value);
        next.Input.Wait(1);
        Assert.True(place >= 0);
    }
}
