using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tools;

/// <summary>A simulated player with the game's own client, whose game sometimes ends during a request.</summary>
/// <param name="createClient">Creates a client that connects to the cloud with the player's key.</param>
sealed class TownPlayer(int number, Func<DeviceKey, ClientCloud> createClient, TimeProvider clock, string folder, Random random, AuditLog log)
{
    const float FrameSeconds = 0.02f;

    readonly DeviceKey key = new();
    Game? game;
    string guildId = "", subscribedChannel = "";
    IReadOnlyList<ChatMessage> chatMessages = [];
    int sentMessageCount, level = 1 + random.Next(60);

    public bool IsRunning => game is not null;

    public void Step() => game?.Step(FrameSeconds);

    /// <summary>Starts the game, which knows only what was saved, as after a crash.</summary>
    public void Start()
    {
        game = new() { Time = clock, Random = new(random.Next()) };
        game.Register(new DataFolder(folder, $"resident{number}"));
        game.Register<ICloud>(createClient(key));
        (subscribedChannel, chatMessages) = ("", []);
        SocialListener.I.OnLoggedIn += success =>
        {
            if (success) MailManager.I.Listen(10);
        };
        MailListener.I.OnReloaded += mails => mails.Take(1).ToList().ForEach(ClaimGifts);
        ChatListener.I.OnGetPublicMessages += (channel, messages) =>
        {
            chatMessages = messages;
            if (messages.Select(message => message.Id).Distinct().Count() != messages.Count) log.Errors.Add($"{number} sees a message twice");
        };
        AutoLogin.Start();
    }

    public void Stop()
    {
        (game!.Get<ICloud>() as ClientCloud)!.Dispose();
        game = null;
    }

    /// <summary>Performs a random action, such as joining a team or sending a message.</summary>
    public void Act(IReadOnlyList<string> playerIds)
    {
        game!.Step(FrameSeconds);
        game.Post(() => ActRandomly(playerIds));
    }

    void ActRandomly(IReadOnlyList<string> playerIds)
    {
        if (!LoginManager.IsLoggedIn || UserManager.I.CurrentUser is not { } user) return;
        guildId = user.GetString("guild");
        if (user.GetString("displayName").Length == 0)
        {
            UserManager.I.UpdateProfile(new()
            {
                ["displayName"] = $"Resident {number}",
                ["country"] = number % 2 == 0 ? "SE" : "BR",
                ["gameData"] = new Fields { ["level"] = (long)level },
            }, CountAnswer);
            return;
        }
        var teams = GuildManager.I;
        var targetId = playerIds.Count == 0 ? "" : playerIds[random.Next(playerIds.Count)];
        if (guildId.Length > 0 && subscribedChannel != guildId)
        {
            ChatManager.I.StopListening();
            ChatManager.I.Listen(subscribedChannel = guildId);
        }
        switch (random.Next(guildId.Length == 0 ? 8 : 24))
        {
            case 0:
                teams.Create(new() { ["name"] = $"Team {number}", ["isPublic"] = random.Next(3) > 0, ["badgeId"] = "1", ["levelRequire"] = "21" },
                OnTeamAnswer); break;
            case 1 or 2 or 3 or 4:
                var query = new Query(Collection.UserGuild).Where("sharedData.memberCount", Comparison.Less, 50)
                    .OrderBy("sharedData.memberCount", isDescending: true);
                teams.LoadGuildList(query with { Limit = 10 }, answer =>
                {
                    CountAnswer(answer.Succeeded);
                    if (answer is { Succeeded: true, Value.Count: > 0 })
                        teams.SendApplication(answer.Value[random.Next(answer.Value.Count)].Id, OnTeamAnswer);
                });
                break;
            case 5: RaiseLevel(); break;
            case 6:
                teams.LoadInvitations(answer =>
                {
                    if (answer is { Succeeded: true, Value: [var first, ..] }) teams.ReplyInvitation(first.GuildId, random.Next(4) > 0, OnTeamAnswer);
                });
                break;
            case 7: LeaderboardManager.I.GetRank(Leaderboards.Players, callback: answer => CountAnswer(answer.Succeeded)); break;
            case 8 or 9:
                teams.LoadApplications(answer =>
                {
                    if (answer is { Succeeded: true, Value: [var first, ..] }) teams.ReplyApplication(first.Uid, random.Next(4) > 0, OnTeamAnswer);
                });
                break;
            case 10: teams.SendInvitation(targetId, OnTeamAnswer); break;
            case 11: teams.KickMember(targetId, addToBlackList: false, OnTeamAnswer); break;
            case 12: teams.UpdateMemberRole(targetId, MemberInfo.Admin, OnTeamAnswer); break;
            case 13: teams.Leave(OnTeamAnswer); break;
            case 14 or 15: SendMessage("asked for coins", "donate_coin"); break;
            case 16 or 17 or 18 or 19: SendGift(); break;
            default: SendMessage($"{number}.{++sentMessageCount}", "normal"); break;
        }
    }

    void RaiseLevel()
    {
        level += random.Next(4);
        LeaderboardManager.I.PushToLeaderboard(Leaderboards.Players, level, new() { ["displayName"] = "Me" }, callback: CountAnswer);
        if (guildId.Length > 0) GuildManager.I.UpdateMemberInfo(new() { ["level"] = (long)level }, OnTeamAnswer);
    }

    void SendMessage(string text, string type)
    {
        var message = new ChatMessage { Channel = guildId, Message = text, TypeChat = type, IsPublic = type != "normal" };
        ChatManager.I.SendPublicMessage(message, TimeSpan.FromDays(type == "normal" ? 7 : 1), answer =>
        {
            CountAnswer(answer.Succeeded);
            if (answer.Succeeded && !log.SentMessages.Add(answer.Value)) log.Errors.Add("Two messages have the same id");
        });
    }

    /// <summary>Sends one or two gifts for the latest gift request in the chat, even if that is no longer allowed.</summary>
    void SendGift()
    {
        if (chatMessages.LastOrDefault(message => message.TypeChat == "donate_coin") is not { } request) return;
        var mail = new MailMessage(request.Sender, "donate coin") { RequestId = request.Id, GiftMails = [new("coin", 20)] };
        for (var taps = 1 + random.Next(2); taps > 0; taps--) MailManager.I.Send(mail, TimeSpan.FromDays(7), answer => CountAnswer(answer.Succeeded));
    }

    void ClaimGifts(MailMessage mail)
    {
        if (mail.GiftMails.Count > 0) log.ClaimedGifts[mail.Id] = mail.RequestId;
        MailManager.I.Delete(mail.Id, answer =>
        {
            CountAnswer(answer.Succeeded);
            if (answer.Succeeded && mail.GiftMails.Count > 0 && !log.PaidGifts.Add(mail.Id)) log.Errors.Add($"The gift {mail.Id} was paid twice");
        });
    }

    void OnTeamAnswer(Answer<Fields> answer)
    {
        CountAnswer(answer.Succeeded);
        UserManager.I.LoadUser(_ => { });
    }

    void CountAnswer(bool success)
    {
        log.RequestCount++;
        if (!success) log.FailedOrRogueRequestCount++;
    }
}
