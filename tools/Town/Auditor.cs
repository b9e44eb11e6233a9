using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>Reads the cloud's database directly, and adds inconsistencies to the errors in the log.</summary>
sealed class Auditor(Store store, AuditLog log) : IDisposable
{
    public void Check()
    {
        CheckTeams();
        CheckGifts();
        CheckMessages();
        foreach (var leaderboard in store.Find(new(Collections.Leaderboard))) CheckRanks(leaderboard);
    }

    /// <summary>Returns the ids of all teams, and of all players except neighbours, the cloud's own simulated players.</summary>
    public KnownIds GetKnownIds() => new(
        store.Find(new(Collections.User)).Select(user => user.Id).Where(id => !Ids.IsNeighbour(id)).ToList(),
        store.Find(new(Collections.Guild)).Select(guild => guild.Id).ToList());

    public void Dispose() => store.Dispose();

    void CheckTeams()
    {
        var guilds = store.Find(new(Collections.Guild));
        var memberships = store.Find(new(Collections.User)).Where(user => user.Fields.GetString("guild").Length > 0)
            .Select(user => (user.Fields.GetString("guild"), user.Id)).Order();
        var listedMembers = guilds.SelectMany(guild => Members.GetAll(guild.Fields).Select(member => (guild.Id, member.GetString("uid")))).Order();
        Expect(memberships.SequenceEqual(listedMembers), "The members listed in the teams differ from the players' own teams");
        foreach (var guild in guilds)
        {
            var members = Members.GetAll(guild.Fields).ToList();
            Expect(members.Count is > 0 and <= 50, $"{guild.Id} has {members.Count} members");
            Expect(guild.Fields.Find("sharedData.memberCount") is long count && count == members.Count, $"{guild.Id} has a wrong number of members");
            Expect(members.Count(member => member.GetString("role") == Members.AdminRole) == 1, $"{guild.Id} does not have exactly one head");
        }
        var teamIds = guilds.Select(guild => guild.Id).ToHashSet();
        Expect(store.Find(new(Collections.Chat)).All(message => teamIds.Contains(message.Fields.GetString("channel"))),
            "There are messages of deleted teams");
    }

    /// <summary>Each gift that a request counts must be in a mail, unless a player has claimed it.</summary>
    void CheckGifts()
    {
        var giftCounts = new Dictionary<string, long>();
        foreach (var request in store.Find(new Query(Collections.Chat).Where("typeChat", "donate_coin")))
        {
            giftCounts.Add(request.Id, request.Fields.GetLong("donated"));
            var donors = request.Fields.GetList("idMemberDonate");
            Expect(donors.Count == giftCounts[request.Id] && donors.Distinct().Count() == donors.Count && donors.Count <= 5,
                $"The request {request.Id} has a wrong number of gifts");
        }
        var storedGifts = store.Find(new(Collections.Mail)).Where(mail => mail.Fields.GetList("GiftMails").Count > 0)
            .Select(mail => KeyValuePair.Create(mail.Id, mail.Fields.GetString("ask")));
        var foundGifts = storedGifts.Union(log.ClaimedGifts).CountBy(gift => gift.Value).ToDictionary();
        foreach (var (request, count) in giftCounts)
            Expect(foundGifts.GetValueOrDefault(request) == count, $"The request {request} has {foundGifts.GetValueOrDefault(request)} gifts, but counts {count}");
    }

    void CheckMessages()
    {
        var texts = store.Find(new Query(Collections.Chat).Where("typeChat", "normal"))
            .Where(message => !Ids.IsNeighbour(message.Fields.GetString("sender")))
            .Select(message => message.Fields.GetString("message")).ToList();
        Expect(texts.Distinct().Count() == texts.Count, "A message was stored twice");
    }

    /// <summary>Checks the order of a leaderboard, and the rank that the cloud returns for one of its entries.</summary>
    void CheckRanks(Document leaderboard)
    {
        var entries = store.Find(Ranks.Sort(Ranks.QueryEntries(store, leaderboard), leaderboard));
        Expect(entries.Zip(entries.Skip(1)).All(pair => pair.First.Fields.GetLong("value") >= pair.Second.Fields.GetLong("value")),
            $"The ranking {leaderboard.Id} is out of order");
        if (entries.Count == 0) return;
        var expectedRank = log.RequestCount % entries.Count;
        var caller = new Caller(store, new(), entries[expectedRank].Fields.GetString("uid"));
        var answer = Ranks.GetRank(caller, new() { ["leaderboardId"] = leaderboard.Id, ["uid"] = caller.Id });
        Expect(answer.GetLong("currentRank") == expectedRank, $"{caller.Id} gets a wrong rank in {leaderboard.Id}");
    }

    void Expect(bool condition, string error)
    {
        if (!condition) log.Errors.Add(error);
    }
}
