using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The chat of the player's team: messages, gift requests and received gifts.</summary>
sealed class TeamChat
{
    /// <summary>Type of the messages that tell who has joined or left, or leads the team now.</summary>
    const string Notification = "notification";

    /// <summary>How long the game keeps a message that could not be sent.</summary>
    static readonly TimeSpan maxUnsentAge = TimeSpan.FromDays(1);

    /// <summary>How far a time from the cloud can be ahead of <see cref="FirebaseManager.Now"/>, which only estimates the cloud's time.</summary>
    static readonly TimeSpan maxClockDifference = TimeSpan.FromMinutes(1);

    /// <summary>Date up to which this device has shown all messages, in UTC ticks.</summary>
    static readonly Stored<long> lastShown = new("lasttime", 0, StorageScope.LocalProgress);
    /// <summary>Date up to which the player has read all messages on any device, in UTC ticks.</summary>
    static readonly Stored<long> lastRead = new("chatRead", 0, StorageScope.Account);

    /// <summary>Lines written on this device that the cloud has not sent back yet.</summary>
    readonly List<ChatLine> pendingLines = [];
    /// <summary>Ids of the requests that the player has fulfilled, until the cloud names the player as a donor in the message.</summary>
    readonly HashSet<string> unconfirmedHelp = [];
    IReadOnlyList<ChatMessage> messages = [];
    /// <summary>Id of the team whose messages are shown; empty for none.</summary>
    string channel = "";
    int sentCount;
    bool hasReceivedMessages, areNoticesCollapsed;

    public TeamChat()
    {
        ChatListener.I.OnGetPublicMessages += OnMessages;
        SocialMailManager.I.Changed += () => Changed?.Invoke();
        ProfileCache.I.Loaded += () => Changed?.Invoke();
        SocialListener.I.OnAccountChanged += unconfirmedHelp.Clear;
    }

    public static TeamChat I => Game.Current.Get(() => new TeamChat());

    /// <summary>Raised when the chat's lines or the number of unseen messages may have changed.</summary>
    public event Action? Changed;

    /// <summary>Whether a request for a gift is running. It ends when the profile tells whether the next one is possible.</summary>
    public bool IsRequestingGift { get; private set; }

    static string OwnId => SocialAccountData.UserID;

    /// <summary>The lines that the cloud has not accepted yet, for the next start of the game. Ids of accounts and teams are unique among all
    /// clouds.</summary>
    Stored<UnsentMessage[]> UnsentMessages =>
        new($"UnsentMessages_{OwnId}_{channel}", [], StorageScope.LocalProgress, ChatJson.Default);

    static long SeenDate => Math.Max(lastShown.Value, lastRead.Value);

    DateTimeOffset LastMessageDate => messages.Count > 0 ? messages[^1].Created.Time : DateTimeOffset.MinValue;

    /// <summary>Number of messages from others that the player has not seen yet.</summary>
    public int UnseenCount => messages.Count(message =>
        message.Sender != OwnId && message.Created.Time.UtcTicks > SeenDate && GetKind(message) is not null);

    /// <summary>Loaded profiles of others who have written in the chat, the latest first.</summary>
    public IEnumerable<Person> Writers => messages.Reverse().Where(message => message.TypeChat != Notification).Select(message => message.Sender)
        .Where(id => id != OwnId).Distinct().Select(ProfileCache.I.FindOrRequest).OfType<Person>();

    /// <summary>The chat's lines, the oldest first, followed by those that the cloud has not sent back yet.</summary>
    public IReadOnlyList<ChatLine> Lines =>
    [
        .. messages.Select(CreateLine).OfType<ChatLine>().Concat(SocialMailManager.I.Gifts.Select(CreateLine)).OrderBy(line => line.Date),
        .. pendingLines,
    ];

    public static TimeSpan GetTimeToNextRequest(TeamGift gift)
    {
        var timeLeft = SocialAccountData.FindLastGiftRequest(gift.Id) + gift.Rule.Cooldown - FirebaseManager.Now;
        // Ignore a request in the future, as the cloud does: its clock was ahead.
        return timeLeft > TimeSpan.Zero && timeLeft < gift.Rule.Cooldown + maxClockDifference ? timeLeft.Value : TimeSpan.Zero;
    }

    /// <summary>Receives the messages of the player's current team. Call this when the team may have changed.</summary>
    public void Listen()
    {
        if (UserManager.I.CurrentUser is null) return;
        var guildId = SocialAccountData.GuildId;
        // The player may have left the previous team on another device, or have been removed while the game was closed.
        ChatManager.I.KeepOnlyHistory(guildId);
        if (guildId != channel)
        {
            if (channel.Length > 0)
            {
                ChatManager.I.StopListening(channel);
                UnsentMessages.Delete();
            }
            pendingLines.Clear();
            (channel, hasReceivedMessages) = (guildId, false);
            messages = guildId.Length > 0 ? ChatManager.I.GetHistory(guildId) : [];
            if (guildId.Length > 0) LoadUnsentLines();
            Changed?.Invoke();
        }
        if (guildId.Length > 0) ChatManager.I.Listen(guildId);
    }

    /// <summary>Collapses all notices into one, or expands them.</summary>
    public void ToggleNotices()
    {
        areNoticesCollapsed = !areNoticesCollapsed;
        Changed?.Invoke();
    }

    public void MarkAllSeen()
    {
        // While the storage is closed, the messages stay unseen, and the chat would react to the event with the same call again.
        if (UnseenCount == 0 || Storage.I.IsClosed) return;
        lastShown.Value = messages.Max(message => message.Created.Time.UtcTicks);
        Changed?.Invoke();
    }

    /// <summary>Lets the player's other devices know which messages were read. Call it when the player opens or leaves the chat: while it stays open,
    /// they may be away.</summary>
    public static void ShareReadDate()
    {
        if (lastShown.Value > lastRead.Value) lastRead.Value = lastShown.Value;
    }

    public void Send(string text)
    {
        text = text.Trim();
        if (text.Length > 0 && channel.Length > 0)
            SendLine(CreateLine(new UnsentMessage(text, FirebaseManager.Now, LastMessageDate)));
    }

    /// <summary>Sends a line again after a failure. Does nothing until the cloud has sent its messages, because the line may be among
    /// them.</summary>
    public void SendAgain(ChatLine line)
    {
        if (hasReceivedMessages && pendingLines.Remove(line)) SendLine(line with { HasFailed = false });
    }

    /// <summary>Sends a notice that consists of the player's name and " joined the team" or " left the team".</summary>
    public void Announce(string action)
    {
        if (channel.Length > 0) SendMessage(Notification, SocialAccountData.UserName + action, _ => { });
    }

    /// <summary>Asks the team for a gift, if enough time has passed since the last request.</summary>
    public void RequestGift(TeamGift gift)
    {
        if (IsRequestingGift || GetTimeToNextRequest(gift) > TimeSpan.Zero || channel.Length == 0) return;
        IsRequestingGift = true;
        SendMessage(gift.RequestType, gift.RequestText, answer =>
        {
            // Only the cloud knows when the next request is possible, even if it has rejected this one.
            UserManager.I.LoadUser(_ => IsRequestingGift = false);
            if (!answer.Succeeded)
            {
                Toast.Show(GetReason(answer.Error) ?? "That did not work");
                return;
            }
            Toast.Show("Your team has been asked");
            ITracking.I?.TrackEvent("teamchat_guild_help_ask", ("type", gift.Id));
        });
    }

    /// <summary>Whether this is the newest request that the player can fulfil.</summary>
    public bool IsNewestOpenRequest(ChatLine request) =>
        messages.Select(CreateLine).OfType<ChatLine>().LastOrDefault(line => line.Kind == ChatKind.GiftRequest && CanHelp(line)) == request;

    /// <summary>Whether the player can fulfil this request.</summary>
    public bool CanHelp(ChatLine request) =>
        request.Sender != OwnId && !unconfirmedHelp.Contains(request.Id) && request.HelperIds.Count < TeamRules.MaxDonate
            && !request.HelperIds.Contains(OwnId);

    /// <summary>Sends the requested gift, which costs the player nothing.</summary>
    public void Help(ChatLine request)
    {
        if (!CanHelp(request) || request.Gift is not { } gift) return;
        if (!Lines.Contains(request))
        {
            // The computer has slept meanwhile.
            Toast.Show("This request has expired");
            Changed?.Invoke();
            return;
        }
        unconfirmedHelp.Add(request.Id);
        Sounds.I.Play("giftGiven");
        Changed?.Invoke();
        MailMessage mail = new(request.Sender, $"donate {gift.Id}") { RequestId = request.Id, GiftMails = [new(gift.Id, gift.Rule.Amount)] };
        MailManager.I.Send(mail, TimeSpan.FromDays(TeamRules.GiftLifetimeDays), answer =>
        {
            if (answer.Succeeded)
            {
                ITracking.I?.TrackEvent("teamchat_guild_help", ("type", gift.Id));
                if (request.HelperIds.Count + 1 == TeamRules.MaxDonate) ITracking.I?.TrackEvent("teamchat_guild_help_full", ("type", gift.Id));
                return;
            }
            unconfirmedHelp.Remove(request.Id);
            Toast.Show("That did not work");
            Changed?.Invoke();
        });
    }

    void SendLine(ChatLine line)
    {
        pendingLines.Add(line with { IsSending = true });
        SaveUnsentLines();
        Changed?.Invoke();
        SendMessage("normal", line.Text, answer =>
        {
            if (GetReason(answer.Error) is { } reason) Toast.Show(reason);
            var index = pendingLines.IndexOf(line);
            if (index < 0) return;
            pendingLines[index] = answer.Succeeded ? line with { CloudId = answer.Value } : line with { HasFailed = true };
            RemoveArrivedLines();
            Changed?.Invoke();
        });
    }

    /// <summary>Returns why the cloud accepts no message from this player; null for other errors.</summary>
    static string? GetReason(string? error) => error switch
    {
        CloudClient.GiftRequestTooEarly => error,
        CloudClient.TooManyMessages => "Too many messages this week.\nPlease try again later.",
        CloudClient.Muted => "You cannot write messages:\nthis server has muted you",
        _ => null,
    };

    void SendMessage(string type, string text, Action<Answer<string>> callback)
    {
        var message = new ChatMessage { Channel = channel, Message = text, TypeChat = type };
        var isRequest = TeamGift.FindRequested(message) is not null;
        // The cloud ignores the lifetime of normal messages: its ChatRule decides how long it keeps them.
        ChatManager.I.SendPublicMessage(message with { IsPublic = isRequest }, TimeSpan.FromDays(isRequest ? 1 : 7), callback);
    }

    void OnMessages(string guildId, IReadOnlyList<ChatMessage> received)
    {
        if (guildId != channel) return;
        var lastDate = hasReceivedMessages || messages.Count > 0 ? LastMessageDate : DateTimeOffset.MaxValue;
        (messages, hasReceivedMessages) = (received, true);
        RemoveArrivedLines();
        unconfirmedHelp.ExceptWith(received.Where(message => message.Donors.Contains(OwnId)).Select(message => message.Id));
        var newMessages = received.Where(message => message.Created.Time > lastDate).ToList();
        if (newMessages.Exists(message => message.Sender != OwnId) && StateManager.I.CurrentStateName == "Home") Sounds.I.Play("messageArrives");
        // The player has asked on another device: read when the next request is possible.
        if (!IsRequestingGift && newMessages.Exists(message => message.Sender == OwnId && TeamGift.FindRequested(message) is not null))
            UserManager.I.LoadUser();
        Changed?.Invoke();
    }

    /// <summary>Removes pending lines that the cloud has sent back, even if the response to sending them was lost.</summary>
    void RemoveArrivedLines()
    {
        pendingLines.RemoveAll(line => messages.Any(message => message.Id == line.CloudId || (line.HasFailed
            && message.Sender == OwnId && message.Message == line.Text && message.Created.Time > line.PreviousDate)));
        SaveUnsentLines();
    }

    void LoadUnsentLines()
    {
        var recent = UnsentMessages.Value.Where(message => FirebaseManager.Now - message.Date < maxUnsentAge);
        pendingLines.AddRange(recent.Select(message => CreateLine(message) with { HasFailed = true }));
        SaveUnsentLines();
    }

    void SaveUnsentLines()
    {
        var unsent = pendingLines.FindAll(line => line.CloudId.Length == 0);
        if (unsent.Count == 0) UnsentMessages.Delete();
        else UnsentMessages.Value = [.. unsent.Select(line => new UnsentMessage(line.Text, line.Date, line.PreviousDate))];
    }

    ChatLine CreateLine(UnsentMessage message) =>
        new($"unsent {++sentCount}", ChatKind.OwnMessage, OwnId, message.Text, message.Date) { PreviousDate = message.PreviousDate };

    /// <summary>Returns null for a message that is not shown, such as an expired request.</summary>
    ChatKind? GetKind(ChatMessage message) => message.TypeChat switch
    {
        "normal" => message.Sender == OwnId ? ChatKind.OwnMessage : ChatKind.Message,
        Notification => areNoticesCollapsed && message.Id != messages.Last(other => other.TypeChat == Notification).Id ? null : ChatKind.Notice,
        _ when message.IsPublic && message.Ttl > FirebaseManager.Now.ToUnixTimeSeconds() && TeamGift.FindRequested(message) is not null =>
            ChatKind.GiftRequest,
        _ => null,
    };

    /// <summary>Returns null for a message that is not shown.</summary>
    ChatLine? CreateLine(ChatMessage message)
    {
        if (GetKind(message) is not { } kind) return null;
        var text = kind == ChatKind.Notice && areNoticesCollapsed ? "Show who came and went" : ProfanityFilter.ReplaceAll(message.Message);
        return new(message.Id, kind, message.Sender, text, message.Created.Time)
        {
            Gift = TeamGift.FindRequested(message),
            HelperIds = unconfirmedHelp.Contains(message.Id) ? [.. message.Donors, OwnId] : message.Donors,
        };
    }

    static ChatLine CreateLine(MailMessage gift) =>
        new(gift.Id, ChatKind.Gift, gift.Sender, ProfileCache.I.FindOrRequest(gift.Sender)?.Name ?? gift.Name, gift.CreatedAt)
        {
            Gift = TeamGift.FindIn(gift), Mail = gift,
        };
}
