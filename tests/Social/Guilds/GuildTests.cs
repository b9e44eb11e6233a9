using Trillium.Cloud;
using Trillium.Social;

namespace Trillium.Tests;

/// <summary>Tests how the game loads and changes teams, which the protocol calls guilds.</summary>
public sealed class GuildTests : SocialTest
{
    void StoreTeam(string id, string name) => Cloud.Stored[$"UserGuild/{id}"] = new()
    {
        ["name"] = name,
        ["levelRequire"] = "21",
        ["members"] = new List<object?> { new Fields { ["uid"] = "anna", ["role"] = "admin", ["level"] = 42L } },
    };

    [Fact]
    public void Own_team_is_cached_until_the_player_changes_it()
    {
        StoreTeam("1", "Roses");
        SignIn("anna", new() { ["firebaseUserId"] = "anna", ["displayName"] = "Anna", ["guild"] = "1" });
        List<string?> names = [];
        GuildListener.I.OnLoadInfo += _ => throw new InvalidOperationException("one that breaks");
        GuildListener.I.OnLoadInfo += answer => names.Add(answer.Value?.Name);
        GuildManager.I.LoadInfo(answer => Assert.Equal((21, true, 42),
            (answer.Value!.RequiredLevel, answer.Value.Members[0].IsAdmin, answer.Value.Members[0].Level)));
        Input.Wait();
        StoreTeam("1", "Tulips");
        GuildManager.I.LoadInfo();
        Assert.Equal(["Roses", "Roses"], names);

        GuildManager.I.UpdateInfo(new() { ["name"] = "Tulips" });
        Input.Wait();
        GuildManager.I.LoadInfo();
        Input.Wait();
        Assert.Equal("Tulips", names[^1]);
    }

    [Fact]
    public void Player_without_a_team_gets_an_error_without_a_request_to_the_cloud()
    {
        SignIn();
        List<string?> errors = [];
        GuildManager.I.LoadInfo(answer => errors.Add(answer.Error));
        GuildManager.I.LoadApplications(answer => errors.Add(answer.Error));
        bool? hasGuild = null;
        GuildManager.I.HasGuild(answer => hasGuild = answer);
        Assert.Equal(["User has no guild.", "User has no guild."], errors);
        Assert.False(hasGuild);
        Assert.Empty(Cloud.Requests);
    }

    [Fact]
    public void Accepted_and_denied_applications_raise_separate_events()
    {
        SignIn();
        List<string> events = [];
        GuildListener.I.OnAcceptApplication += answer => events.Add($"accepted {answer.Succeeded}");
        GuildListener.I.OnDenyApplication += answer => events.Add($"denied {answer.Succeeded}");
        GuildManager.I.ReplyApplication("bob", isAccepted: false);
        Cloud.FailingRequest = "replyGuildApplication";
        GuildManager.I.ReplyApplication("carl", isAccepted: true);
        Input.Wait(0.1f);
        Assert.Equal(["accepted False", "denied True"], events);
    }

    [Theory]
    [InlineData("anna", "anna", true)]
    [InlineData("anna", "anna n1 n2", true)]
    [InlineData("anna", "anna n1 bob", false)]
    [InlineData("n1", "anna n1 n2", false)]
    [InlineData("n1", "anna", true)]
    public void Neighbours_keep_only_their_own_teams_alive(string founder, string memberIds, bool isDeleted)
    {
        var members = memberIds.Split(' ').Select(id => (object?)new Fields { ["uid"] = id }).ToList();
        var team = GuildInfo.Read(new(new("UserGuild", "1"), new() { ["founder"] = founder, ["members"] = members }));
        Assert.Equal(isDeleted, team.IsDeletedWithout("anna"));
    }
}
