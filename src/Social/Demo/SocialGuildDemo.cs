using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Social;

/// <summary>Page of the test screen for teams.</summary>
sealed class SocialGuildDemo : DemoPage
{
    readonly InputField nameField = new("Name of the team"), descriptionField = new("Description");

    protected override IReadOnlyList<Box> Fields => [nameField, descriptionField];

    protected override IReadOnlyList<(string, Action)> Commands =>
    [
        ("CREATE", () => Create(isPublic: true)),
        ("PRIVATE", () => Create(isPublic: false)),
        ("SEARCH", () => GuildManager.I.Search("name", nameField.Text, 10, ShowGuilds)),
        ("MY TEAM", ShowGuild),
        ("EDIT", () => GuildManager.I.UpdateInfo(Info, OnAnswer)),
        ("LEAVE", () => GuildManager.I.Leave(OnAnswer)),
        ("REQUESTS", () => GuildManager.I.LoadApplications(answer => Show(answer, requests => requests.Select(request => new DemoLine(request.Uid,
            ("ACCEPT", () => GuildManager.I.ReplyApplication(request.Uid, true, OnAnswer)),
            ("DENY", () => GuildManager.I.ReplyApplication(request.Uid, false, OnAnswer))))))),
        ("INVITED", () => GuildManager.I.LoadInvitations(answer => Show(answer, requests => requests.Select(request => new DemoLine(request.GuildId,
            ("ACCEPT", () => GuildManager.I.ReplyInvitation(request.GuildId, true, OnAnswer)),
            ("DENY", () => GuildManager.I.ReplyInvitation(request.GuildId, false, OnAnswer))))))),
        ("PLAYERS", () => FirestoreManager.I.QueryData(new Query(Collection.User) { Limit = 50 }, answer => Show(answer, players =>
            players.Where(player => player.Fields.GetString("guild").Length == 0).Select(player => new DemoLine(GetName(player),
                ("INVITE", () => GuildManager.I.SendInvitation(player.Id, OnAnswer))))))),
    ];

    Fields Info => new() { ["name"] = nameField.Text, ["description"] = descriptionField.Text };

    protected override void OnEnable() => ShowGuild();

    void Create(bool isPublic)
    {
        var info = Info;
        info["isPublic"] = isPublic;
        GuildManager.I.Create(info, OnAnswer);
    }

    void OnAnswer(Answer<Fields> answer)
    {
        if (answer.Succeeded) ShowGuild();
        else Lines = [new(answer.Error)];
    }

    void ShowGuild() => GuildManager.I.LoadInfo(ownGuild =>
    {
        if (!ownGuild.Succeeded) GuildManager.I.LoadGuildList(new(Collection.UserGuild) { Limit = 30 }, ShowGuilds);
        else GuildManager.I.LoadMembers(ownGuild.Value.Id, callback: answer => Show(answer, members => CreateMemberLines(ownGuild.Value, members)));
    });

    void ShowGuilds(Answer<IReadOnlyList<GuildInfo>> answer) => Show(answer, guilds => guilds.Select(guild => new DemoLine(
        $"{guild.Name} ({guild.Members.Count}){(guild.IsPublic ? "" : ", private")}",
        ("JOIN", () => GuildManager.I.SendApplication(guild.Id, OnAnswer)))));

    static string GetName(Document player) => player.Fields.GetString("displayName", player.Id);

    IEnumerable<DemoLine> CreateMemberLines(GuildInfo guild, IReadOnlyList<Document> memberDocuments)
    {
        var ownId = LoginManager.CurrentUser?.Id;
        var isAdmin = guild.Members.Any(member => member.Uid == ownId && member.IsAdmin);
        yield return new($"{guild.Name}: {guild.Description}");
        foreach (var member in guild.Members)
        {
            var text = memberDocuments.FirstOrDefault(player => player.Id == member.Uid) is { } known ? GetName(known) : member.Name;
            if (member.IsAdmin) text += " (admin)";
            if (member.Uid == ownId) text += " - You";
            yield return isAdmin && member.Uid != ownId
                ? new(text, ("HEAD", () => GuildManager.I.UpdateMemberRole(member.Uid, MemberInfo.Admin, OnAnswer)),
                    ("KICK", () => GuildManager.I.KickMember(member.Uid, false, OnAnswer)))
                : new(text);
        }
    }
}
