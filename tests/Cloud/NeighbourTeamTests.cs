using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Neighbours who keep the founders of teams company.</summary>
public class NeighbourTeamTests : CloudTest
{
    readonly ManualClock clock = new() { Date = new(2026, 5, 4, 14, 0, 0, DateTimeKind.Utc) };

    protected override CloudSettings Settings => new() { NeighbourCount = 100, AccountsPerHour = 1000 };
    protected override TimeProvider Time => clock;

    /// <summary>Lets neighbours do what is due. The cloud checks it between two requests.</summary>
    void Pass(Device witness, TimeSpan time)
    {
        for (var i = 0; i < 60; i++)
        {
            clock.Advance(time / 60);
            witness.Read($"User/{witness.Id}");
        }
    }

    static string FoundTeam(Device player) => player.Call("createGuild", new() { ["name"] = "Own garden" }).GetString("id");

    static int CountNeighbours(Device witness, string guild) =>
        witness.Read($"UserGuild/{guild}").Fields.GetList("members").OfType<Fields>().Count(member => Ids.IsNeighbour(member.GetString("uid")));

    [Fact]
    public void Neighbours_leave_an_absent_founder_and_return_with_her()
    {
        var (anna, witness) = (Open().SignInAs("Anna"), Open().SignInAs("Bo"));
        Pass(witness, TimeSpan.FromHours(1));
        var guild = FoundTeam(anna);
        Pass(witness, TimeSpan.FromHours(3));
        Assert.Equal(5, CountNeighbours(witness, guild));
        // Anna removes a neighbour from her team, who does not return.
        var unwanted = anna.Read($"UserGuild/{guild}").Fields.GetList("members").OfType<Fields>().Last().GetString("uid");
        anna.Call("kickGuildMember", new() { ["memberId"] = unwanted });
        Pass(witness, TimeSpan.FromDays(13));
        Assert.Equal(4, CountNeighbours(witness, guild));
        Pass(witness, TimeSpan.FromDays(2));
        Assert.Equal(0, CountNeighbours(witness, guild));
        anna.SignInAs("Anna");
        Pass(witness, TimeSpan.FromHours(3));
        Assert.Equal(4, CountNeighbours(witness, guild));
    }

    [Fact]
    public void Stranger_with_many_teams_leaves_neighbours_for_others()
    {
        var anna = Open().SignInAs("Anna");
        Pass(anna, TimeSpan.FromHours(1));
        var guild = FoundTeam(anna);
        Pass(anna, TimeSpan.FromHours(3));
        var rogues = Enumerable.Range(0, 30).Select(_ => Open().SignInAs("Eve")).ToList();
        foreach (var eve in rogues) FoundTeam(eve);
        Pass(rogues[0], TimeSpan.FromHours(3));
        Assert.InRange(CountNeighbours(rogues[0], guild), 2, 5);
        var bo = Open().SignInAs("Bo");
        var newGuild = FoundTeam(bo);
        Pass(bo, TimeSpan.FromHours(3));
        Assert.InRange(CountNeighbours(bo, newGuild), 1, 5);
        // Anna's neighbours return with her, because the founders of the many teams have been away for days.
        Pass(bo, TimeSpan.FromDays(4));
        anna.SignInAs("Anna");
        Pass(bo, TimeSpan.FromHours(3));
        Assert.Equal(5, CountNeighbours(bo, guild));
    }

    [Fact]
    public void Founder_finds_company_although_there_are_more_teams_than_neighbours()
    {
        var rogues = Enumerable.Range(0, Settings.NeighbourCount + 10).Select(_ => Open().SignInAs("Eve")).ToList();
        foreach (var eve in rogues) FoundTeam(eve);
        Pass(rogues[0], TimeSpan.FromHours(3));
        var bo = Open().SignInAs("Bo");
        // Some neighbours stay in their own teams, which a player without a team can join.
        Assert.NotEmpty(bo.Find(new Query("UserGuild").Where("sharedData.memberCount", Comparison.GreaterOrEqual, 6)));
        var guild = FoundTeam(bo);
        Pass(bo, TimeSpan.FromHours(1));
        Assert.InRange(CountNeighbours(bo, guild), 1, 5);
    }
}
