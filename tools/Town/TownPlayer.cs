using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tools;

/// <summary>A player who lives in the town through the game's own client, and sometimes ends the game in the middle of something.</summary>
/// <param name="open">Where the cloud is.</param>
sealed class Resident(int number, Func<DeviceKey, ClientCloud> open, TimeProvider clock, string folder, Random random, Books books)
{
    const float Frame = 0.02f;

    readonly DeviceKey key = new();
    Game? game;
    string guild = "", listening = "";
    IReadOnlyList<ChatMessage> heard = [];
    int said, level = 1 + random.Next(60), deletions;

    public bool IsAwake => game is not null;

    public void Step() => game?.Step(Frame);

    /// <summary>Starts the game as it is started after a crash: only what was saved is known.</summary>
    public void Wake()
    {
        game = new() { Time = clock, Random = new(random.Next()) };
        game.Register(new DataFolder(folder, $"resident{number}"));
        game.Register<ICloud>(open(key));
        (listening, heard, deletions) = ("", [], 0);
        SocialListener.I.OnLoggedIn += success =>
        {
            if (success) MailManager.I.Listen(10);
        };
        MailListener.I.OnReloaded += mails => mails.Take(1).ToList().ForEach(Claim);
        ChatListener.I.OnGetPublicMessages += (channel, messages) =>
        {
            heard = messages;
            if (messages.Select(message => message.Id).Distinct().Count() != messages.Count) books.Wrong.Add($"{number} sees a message twice");
        };
        AutoLogin.Start();
    }

    public void Sleep()
    {
        books.Forsaken += deletions;
        (game!.Get<ICloud>() as ClientCloud)!.Dispose();
        game = null;
    }

    /// <summary>Does one thing that players do.</summary>
    public void Act(IReadOnlyList<string> others)
    {
        game!.Step(Frame);
        game.Post(() => Choose(others));
    }

    void Choose(IReadOnlyList<string> others)
    {
        if (!LoginManager.IsLoggedIn || UserManager.I.CurrentUser is not { } user) return;
        guild = user.Text("guild");
        if (user.Text("displayName").Length == 0)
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
        var other = others.Count == 0 ? "" : others[random.Next(others.Count)];
        if (guild.Length > 0 && listening != guild)
        {
            ChatManager.I.StopListening();
            ChatManager.I.Listen(listening = guild);
        }
        switch (random.Next(guild.Length == 0 ? 8 : 24))
        {
            case 0:
                teams.Create(new() { ["name"] = $"Team {number}", ["isPublic"] = random.Next(3) > 0, ["badgeId"] = "1", ["levelRequire"] = "21" },
                Changed); break;
            case 1 or 2 or 3 or 4:
                var query = new Query(Collection.UserGuild).Where("sharedData.memberCount", Comparison.Less, 50)
                    .OrderBy("sharedData.memberCount", isDescending: true);
                teams.LoadGuildList(query with { Limit = 10 }, answer =>
                {
                    Count(answer.Succeeded);
                    if (answer is { Succeeded: true, Value.Count: > 0 })
                        teams.SendApplication(answer.Value[random.Next(answer.Value.Count)].Id, Changed);
                });
                break;
            case 5: Grow(); break;
            case 6:
                teams.LoadInvitations(answer =>
                {
                    if (answer is { Succeeded: true, Value: [var first, ..] }) teams.ReplyInvitation(first.GuildId, random.Next(4) > 0, Changed);
                });
                break;
            case 7: LeaderboardManager.I.GetRank(Boards.Players, callback: answer => Count(answer.Succeeded)); break;
            case 8 or 9:
                teams.LoadApplications(answer =>
                {
                    if (answer is { Succeeded: true, Value: [var first, ..] }) teams.ReplyApplication(first.Uid, random.Next(4) > 0, Changed);
                });
                break;
            case 10: teams.SendInvitation(other, Changed); break;
            case 11: teams.KickMember(other, addToBlackList: false, Changed); break;
            case 12: teams.UpdateMemberRole(other, MemberInfo.Admin, Changed); break;
            case 13: teams.Leave(Changed); break;
            case 14 or 15: Say("asked for coins", "donate_coin"); break;
            case 16 or 17 or 18 or 19: Give(); break;
            default: Say($"{number}.{++said}", "normal"); break;
        }
    }

    void Grow()
    {
        level += random.Next(4);
        LeaderboardManager.I.PushToLeaderboard(Boards.Players, level, new() { ["displayName"] = "Me" }, callback: Count);
        if (guild.Length > 0) GuildManager.I.UpdateMemberInfo(new() { ["level"] = (long)level }, Changed);
    }

    void Say(string text, string type)
    {
        var message = new ChatMessage { Channel = guild, Message = text, TypeChat = type, IsPublic = type != "normal" };
        ChatManager.I.SendPublicMessage(message, TimeSpan.FromDays(type == "normal" ? 7 : 1), answer =>
        {
            Count(answer.Succeeded);
            if (answer.Succeeded && !books.Said.Add(answer.Value)) books.Wrong.Add("Two messages have one id");
        });
    }

    /// <summary>Gives to whoever asks, whether or not that may still be done.</summary>
    void Give()
    {
        if (heard.LastOrDefault(message => message.TypeChat == "donate_coin") is not { } ask) return;
        var mail = new MailMessage(ask.Sender, "donate coin") { Ask = ask.Id, GiftMails = [new("coin", 20)] };
        for (var taps = 1 + random.Next(2); taps > 0; taps--) MailManager.I.Send(mail, TimeSpan.FromDays(7), answer => Count(answer.Succeeded));
    }

    void Claim(MailMessage mail)
    {
        deletions++;
        MailManager.I.Delete(mail.Id, answer =>
        {
            deletions--;
            Count(answer.Succeeded);
            // Nobody knows whether that was done.
            if (answer.Error == CloudClient.Cut) books.Forsaken++;
            if (answer.Succeeded && mail.GiftMails.Count > 0 && !books.Paid.TryAdd(mail.Id, mail.Ask))
                books.Wrong.Add($"The gift {mail.Id} was paid twice");
        });
    }

    void Changed(Answer<Fields> answer)
    {
        Count(answer.Succeeded);
        UserManager.I.LoadUser(_ => { });
    }

    void Count(bool success)
    {
        books.Requests++;
        if (!success) books.Refused++;
    }
}
