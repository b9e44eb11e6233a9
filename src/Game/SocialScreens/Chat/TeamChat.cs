using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>What the player's team says, asks and gives.</summary>
sealed class TeamChat
{
    /// <summary>The type of the messages that tell who came and went.</summary>
    const string Notification = "notification";

    /// <summary>When the newest line was written that the player has seen, in universal ticks.</summary>
    static readonly Stored<long> seen = new("lasttime", 0, Fate.Progress);

    readonly List<ChatLine> unsent = [];
    readonly HashSet<string> helped = [];
    IReadOnlyList<ChatMessage> messages = [];
    string channel = "";
    int sent;
    bool isAsking, hasHeard, foldsNotices;

    public TeamChat()
    {
        ChatListener.I.OnGetPublicMessages += Take;
        SocialMailManager.I.Changed += () => Changed?.Invoke();
        People.I.Learned += () => Changed?.Invoke();
    }

    public static TeamChat I => Game.Current.Get(() => new TeamChat());

    /// <summary>Something was said or given, or the player is in another team.</summary>
    public event Action? Changed;

    DateTimeOffset LastWritten => messages.Count > 0 ? messages[^1].Created.Time : DateTimeOffset.MinValue;

    /// <summary>How many lines of others the player has not seen yet.</summary>
    public int Unseen => messages.Count(message => message.Sender != SocialAccountData.UserID && message.Created.Time.UtcTicks > seen.Value);

    /// <summary>Those who wrote last, the latest first.</summary>
    public IEnumerable<Person> Speakers => messages.Reverse().Select(message => message.Sender).Where(id => id != SocialAccountData.UserID)
        .Distinct().Select(People.I.Find).OfType<Person>();

    /// <summary>The oldest first; what could not be sent yet stands at the end.</summary>
    public IReadOnlyList<ChatLine> Lines =>
    [
        .. messages.Select(Read).OfType<ChatLine>().Concat(SocialMailManager.I.Gifts.Select(Read)).OrderBy(line => line.Date),
        .. unsent,
    ];

    public static TimeSpan UntilNextAsk(TeamGift gift) =>
        TimeServerManager.Throttle.IsOver(gift.LastAsk, gift.Rule.Cooldown.TotalHours) ? TimeSpan.Zero
        : gift.Rule.Cooldown - TimeServerManager.Throttle.Since(gift.LastAsk);

    /// <summary>Hears the player's present team, and no other any more.</summary>
    public void Listen()
    {
        if (SocialAccountData.UserID.Length == 0) return;
        var guild = SocialAccountData.GuildId;
        if (guild != channel)
        {
            if (channel.Length > 0)
            {
                ChatManager.I.StopListening(channel);
                ChatManager.I.ClearHistory(channel);
            }
            unsent.Clear();
            (channel, hasHeard) = (guild, false);
            messages = guild.Length > 0 ? ChatManager.I.GetHistory(guild) : [];
            Changed?.Invoke();
        }
        if (guild.Length > 0) ChatManager.I.Listen(guild);
    }

    /// <summary>Leaves one line for all who came and went, or shows them all again.</summary>
    public void FoldNotices()
    {
        foldsNotices = !foldsNotices;
        Changed?.Invoke();
    }

    /// <summary>All that there is has been read.</summary>
    public void MarkSeen()
    {
        if (Unseen == 0) return;
        seen.Value = messages.Max(message => message.Created.Time.UtcTicks);
        Changed?.Invoke();
    }

    public void Send(string text)
    {
        text = text.Trim();
        if (text.Length > 0 && channel.Length > 0)
            Post(new($"unsent {++sent}", ChatKind.Own, SocialAccountData.UserID, text, FirebaseManager.Now) { After = LastWritten });
    }

    /// <summary>Tries once more what did not get through.</summary>
    public void SendAgain(ChatLine line)
    {
        if (unsent.Remove(line)) Post(line with { HasFailed = false });
    }

    /// <summary>Tells the team what the player has done.</summary>
    public void Announce(string what)
    {
        if (channel.Length > 0) Write(Notification, SocialAccountData.UserName + what, _ => { });
    }

    /// <summary>Asks the team for something, once in a while.</summary>
    public void Ask(TeamGift gift)
    {
        if (isAsking || UntilNextAsk(gift) > TimeSpan.Zero || channel.Length == 0) return;
        isAsking = true;
        Write(gift.AskType, gift.Announcement, told =>
        {
            isAsking = false;
            if (!told.Succeeded)
            {
                Hint.Show(told.Error == CloudClient.TooEarly ? CloudClient.TooEarly : "That did not work");
                return;
            }
            TimeServerManager.Throttle.Mark(gift.LastAsk);
            Hint.Show("Your team knows");
            ITracking.I?.TrackEvent("teamchat_guild_help_ask", ("type", gift.Id));
            Changed?.Invoke();
        });
    }

    /// <summary>Whether it is the newest ask with which the player can help.</summary>
    public bool IsNext(ChatLine ask) =>
        messages.Select(Read).OfType<ChatLine>().LastOrDefault(line => line.Kind == ChatKind.Ask && CanHelp(line)) == ask;

    /// <summary>Whether the player can still help here.</summary>
    public bool CanHelp(ChatLine ask) =>
        ask.Speaker != SocialAccountData.UserID && !helped.Contains(ask.Id) && ask.Helpers.Count < TeamRules.MaxDonate
            && !ask.Helpers.Contains(SocialAccountData.UserID);

    /// <summary>Sends what was asked for. It costs the player nothing, and goes once.</summary>
    public void Help(ChatLine ask)
    {
        if (!CanHelp(ask) || ask.About is not { } gift) return;
        helped.Add(ask.Id);
        Sounds.I.Play("giftGiven");
        Changed?.Invoke();
        MailMessage mail = new(ask.Speaker, $"donate {gift.Id}") { Ask = ask.Id, GiftMails = [new(gift.Id, gift.Rule.Amount)] };
        MailManager.I.Send(mail, TimeSpan.FromDays(TeamRules.GiftDays), answer =>
        {
            if (answer.Succeeded)
            {
                ITracking.I?.TrackEvent("teamchat_guild_help", ("type", gift.Id));
                if (ask.Helpers.Count + 1 == TeamRules.MaxDonate) ITracking.I?.TrackEvent("teamchat_guild_help_full", ("type", gift.Id));
                SocialGuildManager.I.AddHelp();
                return;
            }
            helped.Remove(ask.Id);
            Hint.Show("That did not work");
            Changed?.Invoke();
        });
    }

    void Post(ChatLine line)
    {
        unsent.Add(line with { IsSending = true });
        Changed?.Invoke();
        Write("normal", line.Text, told =>
        {
            var at = unsent.IndexOf(line);
            if (at < 0) return;
            unsent[at] = told.Succeeded ? line with { SentAs = told.Value } : line with { HasFailed = true };
            DropSent();
            Changed?.Invoke();
        });
    }

    void Write(string type, string text, Action<Answer<string>> answer)
    {
        var message = new ChatMessage { Channel = channel, Message = text, TypeChat = type };
        var isAsk = TeamGift.Asked(message) is not null;
        ChatManager.I.SendPublicMessage(message with { IsPublic = isAsk }, TimeSpan.FromDays(isAsk ? 1 : 7), answer);
    }

    void Take(string from, IReadOnlyList<ChatMessage> all)
    {
        if (from != channel) return;
        var latest = hasHeard || messages.Count > 0 ? LastWritten : DateTimeOffset.MaxValue;
        (messages, hasHeard) = (all, true);
        DropSent();
        ChatMessage[] news = [.. all.Where(message => message.Sender != SocialAccountData.UserID && message.Created.Time > latest)];
        if (news.Length > 0 && StateManager.I.CurrentStateName == "Home") Sounds.I.Play("messageArrives");
        Changed?.Invoke();
    }

    /// <summary>What has come back from the cloud stands among the others,
    /// also where it seemed to have failed because only the answer was lost.</summary>
    void DropSent() => unsent.RemoveAll(line => messages.Any(message => message.Id == line.SentAs || (line.HasFailed
        && message.Sender == SocialAccountData.UserID && message.Message == line.Text && message.Created.Time > line.After)));

    /// <summary>Null for what has no line, or none any more.</summary>
    ChatLine? Read(ChatMessage message)
    {
        var gift = TeamGift.Asked(message);
        ChatKind? kind = message.TypeChat switch
        {
            "normal" => message.Sender == SocialAccountData.UserID ? ChatKind.Own : ChatKind.Others,
            Notification => foldsNotices && message.Id != messages.Last(other => other.TypeChat == Notification).Id ? null : ChatKind.Notice,
            _ when gift is not null && message.IsPublic && message.Ttl > FirebaseManager.Now.ToUnixTimeSeconds() => ChatKind.Ask,
            _ => null,
        };
        if (kind is null) return null;
        // The player's own help is seen before the cloud has told it to all.
        var isOnItsWay = helped.Contains(message.Id) && !message.Donors.Contains(SocialAccountData.UserID);
        var text = kind == ChatKind.Notice && foldsNotices ? "Show who came and went" : ProfanityFilter.ReplaceAll(message.Message);
        return new(message.Id, kind.Value, message.Sender, text, message.Created.Time)
        {
            About = gift,
            Helpers = isOnItsWay ? [.. message.Donors, SocialAccountData.UserID] : message.Donors,
        };
    }

    static ChatLine Read(MailMessage gift) =>
        new(gift.Id, ChatKind.Gift, gift.Sender, gift.Name, gift.CreatedAt) { About = TeamGift.In(gift), Mail = gift };
}
