using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tools;

/// <summary>A simulated player with the game's own client, whose game sometimes ends during a request.</summary>
/// <param name="connect">Connects to the cloud.</param>
sealed class TownPlayer(int number, Func<DeviceKey, ClientCloud> connect, TimeProvider clock, string folder, Random random, AuditLog log)
{
    const float Frame = 0.02f;

    readonly DeviceKey key = new();
    Game? game;
    string guild = "", subscribedChannel = "";
    IReadOnlyList<ChatMessage> chatMessages = [];
    int sentMessages, level = 1 + random.Next(60), pendingDeletions;

    public bool IsRunning => game is not null;

    public void Step() => game?.Step(Frame);

    /// <summary>Starts the game as after a crash: it knows only what was saved.</summary>
    public void Start()
    {
        game = new() { Time = clock, Random = new(random.Next()) };
        game.Register(new DataFolder(folder, $"resident{number}"));
        game.Register<ICloud>(connect(key));
        (subscribedChannel, chatMessages, pendingDeletions) = ("", [], 0);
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
        log.UncertainGifts += pendingDeletions;
        (game!.Get<ICloud>() as ClientCloud)!.Dispose();
        game = null;
    }

    /// <summary>Does something at random that players do.</summary>
    public void Act(IReadOnlyList<string> otherPlayers)
    {
        game!.Step(Frame);
        game.Post(() => ActRandomly(otherPlayers));
    }

    void ActRandomly(IReadOnlyList<string> otherPlayers)
    {
        if (!LoginManager.IsLoggedIn || UserManager.I.CurrentUser is not { } user) return;
        guild = user.GetString("guild");
        if (user.GetString("displayName").Length == 0)
        {
            UserManager.I.UpdateProfile(new()
            {
                ["displayName"] = $"Resident {number}",
                ["country"] = number % 2 == 0 ? "SE" : "BR",
                ["gameData"] = new Fields { ["level"] = (long)level },
            }, Count);
            return;
        }
        var teams = GuildManager.I;
        var other = otherPlayers.Count == 0 ? "" : otherPlayers[random.Next(otherPlayers.Count)];
        if (guild.Length > 0 && subscribedChannel != guild)
        {
            ChatManager.I.StopListening();
            ChatManager.I.Listen(subscribedChannel = guild);
        }
        switch (random.Next(guild.Length == 0 ? 8 : 24))
        {
            case 0:
                teams.Create(new() { ["name"] = $"Team {number}", ["isPublic"] = random.Next(3) > 0, ["badgeId"] = "1", ["levelRequire"] = "21" },
                OnChanged); break;
            case 1 or 2 or 3 or 4:
                var query = new Query(Collection.UserGuild).Where("sharedData.memberCount", Comparison.Less, 50)
                    .OrderBy("sharedData.memberCount", isDescending: true);
                teams.LoadGuildList(query with { Limit = 10 }, answer =>
                {
                    Count(answer.Succeeded);
                    if (answer is { Succeeded: true, Value.Count: > 0 })
                        teams.SendApplication(answer.Value[random.Next(answer.Value.Count)].Id, OnChanged);
                });
                break;
            case 5: RaiseLevel(); break;
            case 6:
                teams.LoadInvitations(answer =>
                {
                    if (answer is { Succeeded: true, Value: [var first, ..] }) teams.ReplyInvitation(first.GuildId, random.Next(4) > 0, OnChanged);
                });
                break;
            case 7: LeaderboardManager.I.GetRank(Leaderboards.Players, callback: answer => Count(answer.Succeeded)); break;
            case 8 or 9:
                teams.LoadApplications(answer =>
                {
                    if (answer is { Succeeded: true, Value: [var first, ..] }) teams.ReplyApplication(first.Uid, random.Next(4) > 0, OnChanged);
                });
                break;
            case 10: teams.SendInvitation(other, OnChanged); break;
            case 11: teams.KickMember(other, addToBlackList: false, OnChanged); break;
            case 12: teams.UpdateMemberRole(other, MemberInfo.Admin, OnChanged); break;
            case 13: teams.Leave(OnChanged); break;
            case 14 or 15: SendMessage("asked for coins", "donate_coin"); break;
            case 16 or 17 or 18 or 19: SendGift(); break;
            default: SendMessage($"{number}.{++sentMessages}", "normal"); break;
        }
    }

    void RaiseLevel()
    {
        level += random.Next(4);
        LeaderboardManager.I.PushToLeaderboard(Leaderboards.Players, level, new() { ["displayName"] = "Me" }, callback: Count);
        if (guild.Length > 0) GuildManager.I.UpdateMemberInfo(new() { ["level"] = (long)level }, OnChanged);
    }

    void SendMessage(string text, string type)
    {
        var message = new ChatMessage { Channel = guild, Message = text, TypeChat = type, IsPublic = type != "normal" };
        ChatManager.I.SendPublicMessage(message, TimeSpan.FromDays(type == "normal" ? 7 : 1), answer =>
        {
            Count(answer.Succeeded);
            if (answer.Succeeded && !log.SentMessages.Add(answer.Value)) log.Errors.Add("Two messages have the same id");
        });
    }

    /// <summary>Sends a gift for the latest request, even if it is no longer allowed.</summary>
    void SendGift()
    {
        if (chatMessages.LastOrDefault(message => message.TypeChat == "donate_coin") is not { } request) return;
        var mail = new MailMessage(request.Sender, "donate coin") { Ask = request.Id, GiftMails = [new("coin", 20)] };
        for (var taps = 1 + random.Next(2); taps > 0; taps--) MailManager.I.Send(mail, TimeSpan.FromDays(7), answer => Count(answer.Succeeded));
    }

    void ClaimGifts(MailMessage mail)
    {
        pendingDeletions++;
        MailManager.I.Delete(mail.Id, answer =>
        {
            pendingDeletions--;
            Count(answer.Succeeded);
            // The mail may have been deleted or not.
            if (answer.Error == CloudClient.Unreachable) log.UncertainGifts++;
            if (answer.Succeeded && mail.GiftMails.Count > 0 && !log.PaidGifts.TryAdd(mail.Id, mail.Ask))
                log.Errors.Add($"The gift {mail.Id} was paid twice");
        });
    }

    void OnChanged(Answer<Fields> answer)
    {
        Count(answer.Succeeded);
        UserManager.I.LoadUser(_ => { });
    }

    void Count(bool success)
    {
        log.Requests++;
        if (!success) log.RejectedRequests++;
    }
}
