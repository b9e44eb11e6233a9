namespace Trillium.Cloud;

/// <summary>Actions of neighbours in teams with players: they join, chat, request gifts and give them.</summary>
static class TeamActions
{
    /// <summary>Chance that RunRoutine lets neighbours write something.</summary>
    const double ActivityChance = 0.75;

    /// <summary>The situation in which neighbours reply to a message that sounds like an emergency.</summary>
    const string EmergencyReply = "answer-danger";

    /// <summary>How long other scheduled messages to a team are dropped after the reply to a message that sounds like an emergency.</summary>
    static readonly TimeSpan silenceTime = TimeSpan.FromHours(1);

    /// <summary>Writes the scheduled chat message, unless the neighbours of the team have to be silent. They always reply to an emergency.</summary>
    public static void Say(ScheduledAction action)
    {
        var details = action.Details;
        var situation = details.GetString("situation");
        if (situation != EmergencyReply && MustBeSilent(action)) return;
        var speaker = details.GetString("speaker") is { Length: > 0 } speakerId ? action.CreateCaller(speakerId) : action.Neighbours.FirstOrDefault();
        if (speaker is null) return;
        if ((details.GetString("text") is { Length: > 0 } text ? text
            : Speech.ChooseText(action, speaker, situation, details.GetString("to"))) is { } message)
            SendMessage(action, speaker, message, addresseeId: details.GetString("to"));
        // Drop other scheduled messages for a while: somebody needs real help.
        if (situation == EmergencyReply)
            action.Store.Merge(NeighbourSchedule.GetChatStatePath(action.Guild.Id),
                new() { ["quietSince"] = action.Store.Now });
    }

    static bool MustBeSilent(ScheduledAction action) =>
        action.Store.IsRecent(action.Store.Read(NeighbourSchedule.GetChatStatePath(action.Guild.Id)).Fields.GetTimestamp("quietSince"), silenceTime);

    /// <summary>Lets neighbours write a few messages a day, as long as the team has neighbours and players. Schedules itself again.</summary>
    public static void RunRoutine(ScheduledAction action)
    {
        if (action.Neighbours is not { Count: > 0 } neighbours
            || Members.GetAll(action.Guild.Fields).All(member => Ids.IsNeighbour(member.GetString("uid"))))
        {
            action.Store.Delete(NeighbourSchedule.GetChatStatePath(action.Guild.Id));
            return;
        }
        NeighbourSchedule.Add(action.Store, "day", action.Guild.Id, 120 + action.Random.NextDouble() * 300);
        if (action.Random.NextDouble() > ActivityChance) return;
        switch (action.Random.Next(6))
        {
            // Schedule the request for coins as an action of its own: if it is rejected, nothing else is rolled back.
            case 0 or 1: NeighbourSchedule.Add(action.Store, "ask", action.Guild.Id, 0); break;
            case 2: ScheduleConversation(action, neighbours); break;
            default: NeighbourSchedule.AddMessage(action.Store, action.Guild.Id, ChooseTopic(action), neighbours[0].Id, 0, neighbours[0].Id); break;
        }
    }

    public static void AskForCoins(ScheduledAction action)
    {
        if (MustBeSilent(action)) return;
        if (action.Neighbours.FirstOrDefault() is not { } neighbour) return;
        if (Speech.ChooseText(action, neighbour, "ask-coins", neighbour.Id) is { } text) SendMessage(action, neighbour, text);
        SendMessage(action, neighbour, "asked for coins", "donate_coin");
    }

    /// <summary>Sends a requested gift to a player, if a neighbour can still give one.</summary>
    public static void GiveGift(ScheduledAction action)
    {
        var (requestId, playerId) = (action.Details.GetString("ask"), action.Details.GetString("to"));
        var request = action.Store.Read(new(Collections.Chat, requestId)).Fields;
        if (action.Neighbours.Find(neighbour => GiftRequests.CanGive(neighbour, request)) is not { } giver) return;
        DocumentOperations.Add(giver, new()
        {
            ["collection"] = Collections.Mail,
            ["fields"] = new Fields
            {
                ["uid"] = playerId,
                ["ask"] = requestId,
                ["message"] = "donate " + GiftRequests.GetKind(request),
                ["ttl"] = Timestamp.From(action.Store.UtcNow + TimeSpan.FromDays(7)),
                ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = GiftRequests.GetKind(request), ["countGift"] = 1 } },
            },
        });
        if (request.GetLong("donated") == 0) NeighbourSchedule.AddMessage(action.Store, action.Guild.Id, "give", playerId, 0.1, giver.Id);
    }

    /// <summary>Lets a neighbour join the team, or apply to it if it is private.</summary>
    public static void JoinTeam(ScheduledAction action)
    {
        if (!action.Guild.Exists) return;
        if (Neighbours.RecruitForTeam(action) is not { } neighbour)
        {
            NeighbourSchedule.AddVacancy(action.Store, action.Guild.Id);
            return;
        }
        Neighbours.Call(neighbour, "sendGuildApplication", new() { ["guildId"] = action.Guild.Id });
        if (neighbour.GuildId.Length == 0) return;
        try
        {
            SendMessage(action, neighbour, "", MembershipNotices.MessageType);
        }
        catch (RequestRejectedException)
        {
            // Join without a notice: the neighbour is muted, or the clock was corrected a moment ago.
        }
        if (action.Neighbours.Count == 0 || action.Random.Next(2) == 0)
            NeighbourSchedule.AddMessage(action.Store, action.Guild.Id, "arrival", Members.GetAdminId(action.Guild.Fields),
                0.2 + action.Random.NextDouble() * 0.5, neighbour.Id);
    }

    /// <summary>Accepts an application to a private team if the admin is a neighbour.</summary>
    public static void AcceptApplication(ScheduledAction action)
    {
        if (Members.GetAdminId(action.Guild.Fields) is var adminId && Ids.IsNeighbour(adminId))
            Neighbours.Call(action.CreateCaller(adminId), "replyGuildApplication",
                new() { ["memberId"] = action.Details.GetString("to"), ["isAccept"] = true });
    }

    /// <summary>Lets the invited neighbour join the team.</summary>
    public static void AcceptInvitation(ScheduledAction action) =>
        Neighbours.Call(action.CreateCaller(action.Details.GetString("to")), "replyGuildInvitation",
            new() { ["guildId"] = action.Guild.Id, ["isAccept"] = true });

    static string ChooseTopic(ScheduledAction action)
    {
        var now = action.Store.LocalNow;
        string[] topics = ["garden", "tiles", "weather"];
        return now.Hour switch
        {
            >= 6 and < 10 => "morning",
            >= 18 and < 22 => "evening",
            >= 22 or < 3 => "night",
            // It is still dark: say nothing about the sun or the garden.
            < 6 => "tiles",
            // From this day on, the game shows snow.
            _ when now is { Month: 12, Day: >= 15 } => "christmas",
            _ when now.Month is 7 => "summer",
            _ => topics[action.Random.Next(topics.Length)],
        };
    }

    /// <summary>Schedules a scripted conversation. The script names each speaker by style of speaking.</summary>
    static void ScheduleConversation(ScheduledAction action, List<Caller> neighbours)
    {
        var speakers = neighbours.GroupBy(Speech.GetVoice).ToDictionary(group => group.Key, group => group.First());
        var scripts = TextResources.Read("talk").GroupBy(line => line[0]).Index()
            .Where(script => script.Item.All(line => speakers.ContainsKey(line[2]))).ToDictionary(script => script.Index, script => script.Item);
        if (scripts.Count == 0) return;
        var delayMinutes = 0.0;
        foreach (var line in scripts[Speech.ChooseLeastRecent(action, "played", [.. scripts.Keys])])
        {
            var text = speakers.Aggregate(line[3], (text, speaker) =>
                text.Replace($"{{{speaker.Key}}}", TextSanitizer.GetShortName(speaker.Value.User)));
            delayMinutes += double.Parse(line[1]);
            NeighbourSchedule.Add(action.Store, "say", action.Guild.Id, delayMinutes,
                new() { ["text"] = text, ["speaker"] = speakers[line[2]].Id, ["isTalk"] = true });
        }
    }

    static void SendMessage(ScheduledAction action, Caller speaker, string text, string type = "normal", string addresseeId = "")
    {
        var message = new Fields
        {
            ["channel"] = action.Guild.Id,
            ["message"] = text,
            ["typeChat"] = type,
            ["isPublic"] = type != "normal",
            [ChatRule.AddresseeField] = addresseeId,
        };
        DocumentOperations.Add(speaker, new() { ["collection"] = Collections.Chat, ["fields"] = message });
    }
}
