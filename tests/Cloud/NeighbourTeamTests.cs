using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Tests that neighbours, the simulated players, join new teams, so that the founders are not alone.</summary>
public class NeighbourTeamTests : CloudTest
{
    readonly ManualClock clock = new() { UtcNow = new(2026, 5, 4, 14, 0, 0, DateTimeKind.Utc) };

    protected override CloudSettings Settings => new() { MaxNeighbours = 100, MaxHourlyAccountsPerNetwork = 1000 };
    protected override TimeProvider Time => clock;

    /// <summary>Advances the clock in steps and sends a request after each, because the cloud lets neighbours act between two requests.</summary>
    void AdvanceTime(Device observer, TimeSpan time)
    {
        for (var i = 0; i < 60; i++)
        {
            clock.Advance(time / 60);
            observer.Read($"User/{observer.Id}");
        }
    }

    static string CreateTeam(Device player) => player.Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id");

    static int CountNeighbours(Device observer, string guildId) =>
        observer.Read($"UserGuild/{guildId}").Fields.GetList("members").OfType<Fields>().Count(member => Ids.IsNeighbour(member.GetString("uid")));

    [Fact]
    public void Team_is_deleted_after_its_last_player_has_left()
    {
        var (anna, observer) = (Open().SignInAs("Anna"), Open().SignInAs("Bo"));
        AdvanceTime(observer, TimeSpan.FromHours(1));
        var guildId = CreateTeam(anna);
        AdvanceTime(observer, TimeSpan.FromHours(3));
        anna.Call("leaveGuild", []);
        Assert.True(observer.Read($"UserGuild/{guildId}").Exists);
        AdvanceTime(observer, TimeSpan.FromDays(1));
        Assert.False(observer.Read($"UserGuild/{guildId}").Exists);
    }

    /// <summary>Players try another team and come back. A team that neighbours have founded keeps its admin.</summary>
    [Fact]
    public void Player_who_returns_to_a_team_of_neighbours_leads_it_again_if_it_was_founded_by_a_player()
    {
        var (anna, bo) = (Open().SignInAs("Anna"), Open().SignInAs("Bo"));
        AdvanceTime(bo, TimeSpan.FromHours(1));
        var guildId = CreateTeam(anna);
        AdvanceTime(bo, TimeSpan.FromHours(3));
        anna.Call("leaveGuild", []);
        // The largest team of neighbours is full.
        var otherId = bo.FindIds(new Query("UserGuild").Where("sharedData.memberCount", Comparison.Less, Settings.MaxGuildMembers))
            .First(id => id != guildId);
        List<string> FindAdmins(string id) => [.. bo.Read($"UserGuild/{id}").Fields.GetList("members").OfType<Fields>()
            .Where(member => member.GetString("role") == "admin").Select(member => member.GetString("uid"))];
        var otherAdmins = FindAdmins(otherId);
        anna.Call("sendGuildApplication", new() { ["guildId"] = otherId });
        Assert.Equal(otherAdmins, FindAdmins(otherId));
        anna.Call("leaveGuild", []);
        foreach (var player in new[] { anna, bo }) player.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        Assert.Equal([anna.Id], FindAdmins(guildId));
    }

    [Fact]
    public void Neighbours_stay_with_an_absent_founder()
    {
        var (anna, observer) = (Open().SignInAs("Anna"), Open().SignInAs("Bo"));
        AdvanceTime(observer, TimeSpan.FromHours(1));
        var guildId = CreateTeam(anna);
        AdvanceTime(observer, TimeSpan.FromHours(3));
        Assert.Equal(5, CountNeighbours(observer, guildId));
        // A neighbour whom Anna removes from her team is not replaced.
        var removedId = anna.Read($"UserGuild/{guildId}").Fields.GetList("members").OfType<Fields>().Last().GetString("uid");
        anna.Call("kickGuildMember", new() { ["memberId"] = removedId });
        AdvanceTime(observer, TimeSpan.FromDays(20));
        Assert.Equal(4, CountNeighbours(observer, guildId));
        anna.SignInAs("Anna");
        AdvanceTime(observer, TimeSpan.FromHours(3));
        Assert.Equal(4, CountNeighbours(observer, guildId));
    }

    [Fact]
    public void Neighbours_messages_to_a_deleted_player_disappear()
    {
        // "The" is also an ordinary word, which must not matter.
        var (anna, zoe) = (Open().SignInAs("Anna"), Open().SignInAs("The Gardener"));
        AdvanceTime(anna, TimeSpan.FromHours(1));
        var guildId = CreateTeam(zoe);
        anna.Call("sendGuildApplication", new() { ["guildId"] = guildId });
        anna.Add("UserChat", new() { ["channel"] = guildId, ["message"] = "The sun!", ["to"] = zoe.Id });
        AdvanceTime(anna, TimeSpan.FromHours(8));
        var zoeId = zoe.Id;
        List<Fields> FindMessages() => [.. anna.FindIds(new Query("UserChat").Where("channel", guildId)).Select(id => anna.Read($"UserChat/{id}").Fields)];
        var messages = FindMessages();
        Assert.Contains(messages, message => message.GetString("to") == zoeId && message.GetString("message").Contains("The"));
        Assert.Contains(messages, message => message.GetString("to") != zoeId && message.GetString("message") == "The sun!");
        zoe.Call("deleteAccount");
        Assert.Equal(messages.Where(message => message.GetString("to") != zoeId).Select(message => message.GetString("message")),
            FindMessages().Select(message => message.GetString("message")).Where(message => message != "Anna leads the team now"));
    }

    [Fact]
    public void Flood_of_new_teams_does_not_take_all_neighbours_from_others()
    {
        var anna = Open().SignInAs("Anna");
        AdvanceTime(anna, TimeSpan.FromHours(1));
        var guildId = CreateTeam(anna);
        AdvanceTime(anna, TimeSpan.FromHours(3));
        var rogues = Enumerable.Range(0, 30).Select(_ => Open().SignInAs("Eve")).ToList();
        foreach (var eve in rogues) CreateTeam(eve);
        AdvanceTime(rogues[0], TimeSpan.FromHours(3));
        Assert.InRange(CountNeighbours(rogues[0], guildId), 2, 5);
        var bo = Open().SignInAs("Bo");
        var newGuildId = CreateTeam(bo);
        AdvanceTime(bo, TimeSpan.FromHours(3));
        Assert.InRange(CountNeighbours(bo, newGuildId), 1, 5);
        // When Anna is back, neighbours join her team again, because the founders of the many other teams have been away for days.
        AdvanceTime(bo, TimeSpan.FromDays(4));
        anna.SignInAs("Anna");
        AdvanceTime(bo, TimeSpan.FromHours(3));
        Assert.Equal(5, CountNeighbours(bo, guildId));
    }

    [Fact]
    public void Neighbours_return_to_a_deserted_team_that_a_player_joins()
    {
        var (anna, observer) = (Open().SignInAs("Anna"), Open().SignInAs("Zoe"));
        AdvanceTime(observer, TimeSpan.FromHours(1));
        var guildId = CreateTeam(anna);
        AdvanceTime(observer, TimeSpan.FromDays(20));
        // While Anna is away, the founders of other teams get her neighbours.
        var founders = Enumerable.Range(0, 30).Select(_ => Open().SignInAs("Eve")).ToList();
        foreach (var eve in founders) CreateTeam(eve);
        AdvanceTime(observer, TimeSpan.FromHours(3));
        Assert.Equal(0, CountNeighbours(observer, guildId));
        Open().SignInAs("Bo").Call("sendGuildApplication", new() { ["guildId"] = guildId });
        AdvanceTime(observer, TimeSpan.FromHours(3));
        Assert.InRange(CountNeighbours(observer, guildId), 1, 5);
    }

    [Fact]
    public void Neighbours_join_a_new_team_although_there_are_more_teams_than_neighbours()
    {
        var rogues = Enumerable.Range(0, Settings.MaxNeighbours + 10).Select(_ => Open().SignInAs("Eve")).ToList();
        foreach (var eve in rogues) CreateTeam(eve);
        AdvanceTime(rogues[0], TimeSpan.FromHours(3));
        var bo = Open().SignInAs("Bo");
        // Some neighbours stay in their own teams, which a player without a team can join.
        Assert.NotEmpty(bo.FindIds(new Query("UserGuild").Where("sharedData.memberCount", Comparison.GreaterOrEqual, 6)));
        var guildId = CreateTeam(bo);
        AdvanceTime(bo, TimeSpan.FromHours(1));
        Assert.InRange(CountNeighbours(bo, guildId), 1, 5);
    }
}
