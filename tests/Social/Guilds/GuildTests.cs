using Trillium.Cloud;
using Trillium.Social;

namespace Trillium.Tests;

public sealed class GuildTests : SocialTest
{
    void Found(string id, string name) => Cloud.Stored[$"UserGuild/{id}"] = new()
    {
        ["name"] = name,
        ["levelRequire"] = "21",
        ["members"] = new List<object?> { new Fields { ["uid"] = "anna", ["role"] = "admin", ["level"] = 42L } },
    };

    [Fact]
    public void The_own_team_is_read_once_a_minute_and_anew_after_a_change()
    {
        Found("1", "Roses");
        SignIn("anna", new() { ["firebaseUserId"] = "anna", ["displayName"] = "Anna", ["guild"] = "1" });
        List<string?> names = [];
        GuildListener.I.OnLoadInfo += _ => throw new InvalidOperationException("one that breaks");
        GuildListener.I.OnLoadInfo += answer => names.Add(answer.Value?.Name);
        GuildManager.I.LoadInfo(answer => Assert.Equal((21, true, 42),
            (answer.Value!.LevelRequire, answer.Value.Members[0].IsAdmin, answer.Value.Members[0].Level)));
        Hand.Wait();
        Found("1", "Tulips");
        GuildManager.I.LoadInfo();
        Assert.Equal(["Roses", "Roses"], names);

        GuildManager.I.UpdateInfo(new() { ["name"] = "Tulips" });
        Hand.Wait();
        GuildManager.I.LoadInfo();
        Hand.Wait();
        Assert.Equal("Tulips", names[^1]);
    }

    [Fact]
    public void Who_has_no_team_is_told_so_without_asking_the_cloud()
    {
        SignIn();
        List<string?> errors = [];
        GuildManager.I.LoadInfo(answer => errors.Add(answer.Error));
        GuildManager.I.LoadApplications(answer => errors.Add(answer.Error));
        bool? hasGuild = null;
        GuildManager.I.HasGuild(answer => hasGuild = answer);
        Assert.Equal(["User has no guild.", "User has no guild."], errors);
        Assert.False(hasGuild);
        Assert.Empty(Cloud.Asked);
    }

    [Fact]
    public void An_answer_to_an_application_is_told_to_who_waits_for_that_answer()
    {
        SignIn();
        List<string> told = [];
        GuildListener.I.OnAcceptApplication += answer => told.Add($"accepted {answer.Succeeded}");
        GuildListener.I.OnDenyApplication += answer => told.Add($"denied {answer.Succeeded}");
        GuildManager.I.ReplyApplication("bob", isAccept: false);
        Cloud.Broken = "replyGuildApplication";
        GuildManager.I.ReplyApplication("carl", isAccept: true);
        Hand.Wait(0.1f);
        Assert.Equal(["accepted False", "denied True"], told);
    }
}
