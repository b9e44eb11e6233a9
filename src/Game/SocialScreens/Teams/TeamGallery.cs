using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Gallery pictures of teams, their chat and the mail.</summary>
static class TeamGallery
{
    const int NeighbourCount = 300;

    static readonly string[] memberNames = ["日本語の名前です", "محمد عبد الرحمن", "Bartholomäus Wolkenstein-Himmelreich"];

    public static void Register(Gallery gallery)
    {
        gallery.Add("team", () => Show(JoinActiveTeam()));
        gallery.Add("team-members", () => Show(JoinActiveTeam(), layer => layer.FindAll<SegmentedControl>().First().Select(1), level: 2000));
        gallery.Add("team-names", () => Show(SignInWithMembers(memberNames)));
        gallery.Add("team-names-members", () => Show(SignInWithMembers(memberNames), layer => layer.FindAll<SegmentedControl>().First().Select(1)));
        gallery.Add("team-empty", () => Show(SocialGallery.SignInWithTeam()));
        gallery.Add("team-first-evening", () => Show(PassFirstEvening()));
        gallery.Add("team-farewell", () => Show(SocialGallery.SignInNamed(NeighbourCount), _ =>
        {
            TeamRemovalNotice.Remember("Roses");
            TeamRemovalNotice.ShowIfRemoved();
        }));
        gallery.Add("team-ask-sheet", () => Show(JoinActiveTeam(), _ => SocialPopUpManager.ShowPopUp(new GiftRequestPopUp())));
        gallery.Add("team-locked", () => Show(SocialGallery.SignInNamed(NeighbourCount), level: 12));
        gallery.Add("team-card-member", () => Show(JoinActiveTeam(), _ => SocialPopUpManager.ShowPopUp(new TeamCard(OwnTeam.I.Info!))));
        gallery.Add("team-card-head", () => Show(SocialGallery.SignInWithTeam(), _ =>
            SocialPopUpManager.ShowPopUp(new TeamCard(OwnTeam.I.Info!))));
        gallery.Add("team-leave",
            () => Show(JoinActiveTeam(), _ => SocialPopUpManager.ShowPopUp(TeamConfirmation.Leave(LostTeam.Current!))));
        gallery.Add("team-edit",
            () => Show(SocialGallery.SignInWithTeam(), _ => SocialPopUpManager.ShowPopUp(new TeamForm(OwnTeam.I.Info))));
        gallery.Add("team-mate", () => Show(SignInWithMembers("Bob"), _ => Game.Current.Scope.Run(HelpAndShowCard(), "Team")));
        gallery.Add("visitor-unranked", () => Show(SignInWithMembers("Mia"),
            _ => SocialPopUpManager.ShowPopUp(new PlayerCard(OwnTeam.I.Members[^1].Person with { Level = null }))));
        gallery.Add("teams", () => Show(SocialGallery.SignInNamed(NeighbourCount)));
        gallery.Add("team-card", () => Show(SocialGallery.SignInNamed(NeighbourCount), layer => layer.FindAll<JoinRow>().First().Click()));
        gallery.Add("team-new", () => Show(SocialGallery.SignInNamed(NeighbourCount), _ => SocialPopUpManager.ShowPopUp(new TeamForm(hasNeighbours: true))));
        gallery.Add("team-invitation", () => Show(SocialGallery.SignInNamed(NeighbourCount), _ => StateManager.I.LoadPopup(StateGuildAutoShow.Id)));
        gallery.Add("team-change",
            () => Show(JoinActiveTeam(), _ => SocialPopUpManager.ShowPopUp(TeamConfirmation.Change(LostTeam.Current!, FullTeam))));
        gallery.Add("team-card-full", () => Show(JoinActiveTeam(), _ => SocialPopUpManager.ShowPopUp(new TeamCard(FullTeam))));
        gallery.Add("team-card-no-description", () => Show(JoinActiveTeam(),
            _ => SocialPopUpManager.ShowPopUp(new TeamCard(FullTeam with { Description = "" }))));
        gallery.Add("team-card-remove", () => Show(JoinActiveTeam(),
            _ => SocialPopUpManager.ShowPopUp(TeamConfirmation.Remove(OwnTeam.I.Members[0].Person with { Name = memberNames[^1] }))));
        gallery.AddStrip("team-join", 1.6f, () => Show(SocialGallery.SignInNamed(NeighbourCount),
            layer => layer.FindAll<JoinRow>().First().FindAll<PushButton>().First().Click(), seconds: 0.1f));
        gallery.AddStrip("team-help", 1.2f, () => Show(SignInWithMembers("Bob"),
            layer => layer.FindAll<GiftRequestRow>().Last().FindAll<PushButton>().First().Click(), seconds: 0));
        gallery.AddStrip("team-write", 0.8f, () => Show(SignInWithMembers("Bob"),
            layer => layer.FindAll<ChatView>().First().TypeAndSend("Hello, Bob! Of course."), seconds: 0));
        gallery.Add("mail", () => Show(JoinActiveTeam(), _ => StateManager.I.Open(new StateMailBox())));
        gallery.Add("mail-empty", () => Show(SocialGallery.SignInNamed(NeighbourCount), _ => StateManager.I.Open(new StateMailBox())));
    }

    /// <summary>Signs in and shows the team's page of the home screen.</summary>
    static IEnumerator<Wait> Show(IEnumerator<Wait> signIn, Action<TeamLayer>? onOpened = null, int level = 34, float seconds = 1.5f) =>
        SocialGallery.OpenPage(TabType.Guild, signIn, onOpened, level, seconds);

    /// <summary>A team without a free place.</summary>
    static GuildInfo FullTeam
    {
        get
        {
            var own = OwnTeam.I.Info!;
            var others = own.Members.Where(member => member.Uid != SocialAccountData.UserID).ToArray();
            return own with
            {
                Id = "full",
                Name = "Blue Wings",
                BadgeId = "7",
                Description = "Light as a feather, and always on the wing. We meet on Sunday mornings, when nobody else is awake, "
                    + "and tell each other of our best levels.",
                Members = [.. Enumerable.Range(0, TeamRules.MaxMember).Select(i => others[i % others.Length])],
            };
        }
    }

    /// <summary>Signs in a player named Anna, creates a team for her and adds members who ask for coins.</summary>
    static IEnumerator<Wait> SignInWithMembers(params string[] names)
    {
        yield return Wait.For(SocialGallery.SignInWithTeam());
        var guildId = SocialAccountData.GuildId;
        foreach (var name in names)
        {
            ICloud cloud = new LocalCloud(Game.Current.Get<CloudHost>());
            yield return new Request<CloudUser>(cloud.Accounts.SignInAnonymously);
            yield return new Request<string>(onAnswer => cloud.Documents.Merge($"{Collection.User}/{cloud.Accounts.User!.Id}",
                new() { ["displayName"] = name, ["country"] = "NO" }, onAnswer));
            yield return new Request<Fields>(onAnswer => cloud.Functions.Call("sendGuildApplication", new() { ["guildId"] = guildId }, onAnswer));
            foreach (var (text, type) in new[] { ("Hello, Anna!", "normal"), ("asked for coins", "donate_coin") })
            {
                var message = new ChatMessage { Channel = guildId, Message = text, TypeChat = type, IsPublic = type != "normal" }.Write();
                message["ttl"] = Timestamp.From(FirebaseManager.Now.AddDays(1));
                yield return new Request<string>(onAnswer => cloud.Documents.Add(Collection.UserChat, message, onAnswer));
            }
        }
    }

    /// <summary>Sends a gift to a member, then shows the card of the giver, which contains the number of gifts.</summary>
    static IEnumerator<Wait> HelpAndShowCard()
    {
        TeamChat.I.Help(TeamChat.I.Lines.Single(TeamChat.I.IsNewestOpenRequest));
        yield return Wait.Until(() => OwnTeam.I.Members.Any(member => member.HelpCount > 0));
        SocialPopUpManager.ShowPopUp(new PlayerCard(OwnTeam.I.Members.Single(member => member.HelpCount > 0).Person));
    }

    /// <summary>Creates a team for a player named Anna, and lets three hours pass in which neighbours join it.</summary>
    static IEnumerator<Wait> PassFirstEvening()
    {
        yield return Wait.For(SocialGallery.SignInNamed(NeighbourCount));
        yield return new Request<Fields>(onAnswer => GuildManager.I.Create(
            new() { ["name"] = "Roses", ["description"] = "We like tea", ["badgeId"] = "6" }, onAnswer));
        for (var minute = 0; minute < 180; minute += 10)
        {
            ((ManualClock)Game.Current.Time).Advance(TimeSpan.FromMinutes(10));
            Game.Current.Get<CloudHost>().Work();
            yield return Wait.Frame;
        }
    }

    /// <summary>Signs in a player named Anna, who joins a team with messages, requests and gifts.</summary>
    static IEnumerator<Wait> JoinActiveTeam()
    {
        yield return Wait.For(SocialGallery.SignInNamed(NeighbourCount));
        var smallTeamsQuery = new Query(Collection.UserGuild).Where("sharedData.memberCount", Comparison.Less, 20);
        var fullestQuery = smallTeamsQuery.OrderBy("sharedData.memberCount", isDescending: true) with { Limit = 1 };
        var teams = new Request<IReadOnlyList<GuildInfo>>(onAnswer => GuildManager.I.LoadGuildList(fullestQuery, onAnswer));
        yield return teams;
        var team = teams.Value![0];
        yield return new Request<Fields>(onAnswer => GuildManager.I.SendApplication(team.Id, onAnswer));
        yield return Wait.For(Rankings.I.Players.Push(isForced: true));
        OwnTeam.I.Reload();
        yield return Wait.Until(() => OwnTeam.I is { Info: not null, Place: > 0 });
        yield return Wait.Seconds(0.5f);
        string[] ids = [.. team.Members.Select(member => member.Uid)];
        var now = FirebaseManager.Now;
        ChatMessage CreateMessage(int minutesAgo, string sender, string text, string type = "normal", int helperCount = 0) => new()
        {
            Id = $"{minutesAgo}", Channel = team.Id, Sender = sender, Message = text, TypeChat = type, IsPublic = type != "normal",
            Donated = helperCount,
            Donors = ids[..helperCount],
            CreatedAt = now.AddMinutes(-minutesAgo).ToUnixTimeSeconds(), Ttl = now.AddDays(1).ToUnixTimeSeconds(),
        };
        ChatListener.I.OnGetPublicMessages!(team.Id,
        [
            CreateMessage(95, ids[1], "Good morning! The garden is full of butterflies today, and level 214 has finally given in."),
            CreateMessage(80, ids[2], "asked for coins", "donate_coin", 5),
            CreateMessage(42, SocialAccountData.UserID, "Thank you, everybody!"),
            CreateMessage(30, ids[3], "Anna joined the team", "notification"),
            CreateMessage(21, ids[4], "asked for lives", "donate_live", 3),
            CreateMessage(3, ids[5], "On my way!"),
        ]);
        MailListener.I.OnReloaded!(
        [
            .. memberNames.Select((name, i) => new MailMessage(SocialAccountData.UserID, "donate coin")
            {
                Id = $"gift{i}", Sender = ids[i], Name = name, CreatedAt = now.AddMinutes(-(i * 300 + 12)),
                GiftMails = [i == 1 ? new("live", 1) : new("coin", TeamGift.Coins.Rule.Amount)],
            }),
        ]);
    }
}
