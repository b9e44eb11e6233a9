namespace Trillium.Cloud;

/// <summary>How neighbours live with the players in their team: they greet, answer, ask, thank and help, and are quiet most of the time.</summary>
static class TeamLife
{
    const double DayChance = 0.75;

    static readonly TimeSpan respect = TimeSpan.FromHours(1);

    public static void Say(DuePlan plan)
    {
        var (about, memory) = (plan.About, Plans.MemoryOf(plan.Guild.Id));
        if (plan.Store.Read(memory).Fields.Stamp("quietUntil") is { } end && end.Date > plan.Store.Date) return;
        var speaker = about.Text("speaker") is { Length: > 0 } named ? plan.As(named) : plan.Neighbours.FirstOrDefault();
        if (speaker is null) return;
        var situation = about.Text("situation");
        if ((about.Text("text") is { Length: > 0 } text ? text : Speech.Find(plan, speaker, situation, about.Text("to"))) is { } line)
            Write(plan, speaker, line);
        // Nobody chats on beside somebody who needs real help.
        if (situation == "answer-danger") plan.Store.Merge(memory, new() { ["quietUntil"] = Stamp.Of(plan.Store.Date + respect) });
    }

    /// <summary>A handful of lines a day, for as long as a player is there to read them.</summary>
    public static void LiveOn(DuePlan plan)
    {
        if (plan.Neighbours is not { Count: > 0 } neighbours || Members.Of(plan.Guild.Fields).All(member => Ids.IsNeighbour(member.Text("uid"))))
        {
            plan.Store.Delete(Plans.MemoryOf(plan.Guild.Id));
            return;
        }
        Plans.Add(plan.Store, "day", plan.Guild.Id, 120 + plan.Random.NextDouble() * 300);
        if (plan.Random.NextDouble() > DayChance) return;
        switch (plan.Random.Next(6))
        {
            // By itself, for who has asked lately is refused, and that ends all that was done together with it.
            case 0 or 1: Plans.Add(plan.Store, "ask", plan.Guild.Id, 0); break;
            case 2: Talk(plan, neighbours); break;
            default: Plans.Speak(plan.Store, plan.Guild.Id, Topic(plan), neighbours[0].Id, 0, neighbours[0].Id); break;
        }
    }

    /// <summary>A neighbour asks the team for coins.</summary>
    public static void Ask(DuePlan plan)
    {
        if (plan.Neighbours.FirstOrDefault() is not { } neighbour) return;
        if (Speech.Find(plan, neighbour, "ask-coins", neighbour.Id) is { } text) Write(plan, neighbour, text);
        Write(plan, neighbour, "asked for coins", "donate_coin");
    }

    /// <summary>A gift for who has asked, with a word now and then.</summary>
    public static void Give(DuePlan plan)
    {
        var (ask, to) = (plan.About.Text("ask"), plan.About.Text("to"));
        var message = plan.Store.Read(new(Collections.Chat, ask)).Fields;
        if (plan.Neighbours.Find(neighbour => Asks.IsOpenFor(neighbour, message)) is not { } giver) return;
        DocumentOperations.Add(giver, new()
        {
            ["collection"] = Collections.Mail,
            ["fields"] = new Fields
            {
                ["uid"] = to,
                ["ask"] = ask,
                ["message"] = "donate " + Asks.KindOf(message),
                ["ttl"] = Stamp.Of(plan.Store.Date + TimeSpan.FromDays(7)),
                ["GiftMails"] = new List<object?> { new Fields { ["nameGift"] = Asks.KindOf(message), ["countGift"] = 1 } },
            },
        });
        Neighbours.Do(giver, "updateGuildMemberInfo", new() { ["help"] = Members.Find(plan.Guild.Fields, giver.Id)!.Whole("help") + 1 });
        if (message.Whole("donated") == 0) Plans.Speak(plan.Store, plan.Guild.Id, "give", to, 0.1, giver.Id);
    }

    /// <summary>A neighbour comes to a new team. The first of them says hello, and of the others every second.</summary>
    public static void Join(DuePlan plan)
    {
        if (!plan.Guild.Exists || Neighbours.FindFree(plan) is not { } neighbour) return;
        Neighbours.Do(neighbour, "sendGuildApplication", new() { ["guildId"] = plan.Guild.Id });
        if (neighbour.Guild.Length > 0 && (plan.Neighbours.Count == 0 || plan.Random.Next(2) == 0))
            Plans.Speak(plan.Store, plan.Guild.Id, "arrival", Members.HeadOf(plan.Guild.Fields), 0.2 + plan.Random.NextDouble() * 0.5, neighbour.Id);
    }

    /// <summary>A neighbour at the head of a private team lets in who has asked.</summary>
    public static void Admit(DuePlan plan)
    {
        if (Members.HeadOf(plan.Guild.Fields) is var head && Ids.IsNeighbour(head))
            Neighbours.Do(plan.As(head), "replyGuildApplication", new() { ["memberId"] = plan.About.Text("to"), ["isAccept"] = true });
    }

    /// <summary>A neighbour follows an invitation.</summary>
    public static void Accept(DuePlan plan) =>
        Neighbours.Do(plan.As(plan.About.Text("to")), "replyGuildInvitation", new() { ["guildId"] = plan.Guild.Id, ["isAccept"] = true });

    static string Topic(DuePlan plan)
    {
        var date = plan.Store.LocalDate;
        string[] topics = ["garden", "tiles", "weather"];
        return date.Hour switch
        {
            >= 6 and < 10 => "morning",
            >= 18 and < 22 => "evening",
            >= 22 or < 3 => "night",
            _ when date is { Month: 12, Day: > 10 } => "christmas",
            _ when date.Month is 7 => "summer",
            _ => topics[plan.Random.Next(topics.Length)],
        };
    }

    /// <summary>A little scene between neighbours; each voice in it is one of them.</summary>
    static void Talk(DuePlan plan, List<Caller> neighbours)
    {
        var voices = neighbours.GroupBy(Speech.VoiceOf).ToDictionary(group => group.Key, group => group.First());
        var scenes = Texts.Read("talk").GroupBy(line => line[0]).Index()
            .Where(scene => scene.Item.All(line => voices.ContainsKey(line[2]))).ToDictionary(scene => scene.Index, scene => scene.Item);
        if (scenes.Count == 0) return;
        var minutes = 0.0;
        foreach (var line in scenes[Speech.Choose(plan, "played", [.. scenes.Keys])])
        {
            var text = voices.Aggregate(line[3], (text, voice) => text.Replace($"{{{voice.Key}}}", Speech.NameOf(voice.Value.User)));
            minutes += double.Parse(line[1]);
            Plans.Add(plan.Store, "say", plan.Guild.Id, minutes, new() { ["text"] = text, ["speaker"] = voices[line[2]].Id, ["isTalk"] = true });
        }
    }

    static void Write(DuePlan plan, Caller speaker, string text, string type = "normal") => DocumentOperations.Add(speaker, new()
    {
        ["collection"] = Collections.Chat,
        ["fields"] = new Fields
        {
            ["channel"] = plan.Guild.Id,
            ["message"] = text,
            ["typeChat"] = type,
            ["isPublic"] = type != "normal",
            ["ttl"] = Stamp.Of(plan.Store.Date + TimeSpan.FromDays(type == "normal" ? 7 : 1)),
        },
    });
}
