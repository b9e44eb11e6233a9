using Trillium.Cloud;

namespace Trillium.Tools;

/// <summary>Looks into the store itself and finds whatever does not fit together.</summary>
sealed class Auditor(Store store, Books books) : IDisposable
{
    public void Check()
    {
        CheckTeams();
        CheckGifts();
        CheckMessages();
        foreach (var board in store.Find(new(Collections.Board))) CheckRanks(board);
    }

    /// <summary>Of players only: neighbours are seldom spoken to.</summary>
    public Names Names() => new(
        store.Find(new(Collections.User)).Select(user => user.Id).Where(id => !Ids.IsNeighbour(id)).ToList(),
        store.Find(new(Collections.Guild)).Select(guild => guild.Id).ToList());

    public void Dispose() => store.Dispose();

    void CheckTeams()
    {
        var guilds = store.Find(new(Collections.Guild));
        var belonging = store.Find(new(Collections.User)).Where(user => user.Fields.Text("guild").Length > 0)
            .Select(user => (user.Fields.Text("guild"), user.Id)).Order();
        var listed = guilds.SelectMany(guild => Members.Of(guild.Fields).Select(member => (guild.Id, member.Text("uid")))).Order();
        Expect(belonging.SequenceEqual(listed), "Players and teams do not agree about who is where");
        foreach (var guild in guilds)
        {
            var members = Members.Of(guild.Fields).ToList();
            Expect(members.Count is > 0 and <= 50, $"{guild.Id} has {members.Count} members");
            Expect(guild.Fields.Find("sharedData.memberCount") is long count && count == members.Count, $"{guild.Id} counts its members wrong");
            Expect(members.Count(member => member.Text("role") == Members.Admin) == 1, $"{guild.Id} has not exactly one head");
        }
        var known = guilds.Select(guild => guild.Id).ToHashSet();
        Expect(store.Find(new(Collections.Chat)).All(message => known.Contains(message.Fields.Text("channel"))), "Messages of a team outlive it");
    }

    /// <summary>Each gift that an ask counts waits in a mail or was paid, but for those that a player has forsaken.</summary>
    void CheckGifts()
    {
        var donated = new Dictionary<string, long>();
        foreach (var ask in store.Find(new Query(Collections.Chat).Where("typeChat", "donate_coin")))
        {
            donated.Add(ask.Id, ask.Fields.Whole("donated"));
            var donors = ask.Fields.List("idMemberDonate");
            Expect(donors.Count == donated[ask.Id] && donors.Distinct().Count() == donors.Count && donors.Count <= 5,
                $"The ask {ask.Id} counts its gifts wrong");
        }
        var waiting = store.Find(new(Collections.Mail)).Where(mail => mail.Fields.List("GiftMails").Count > 0)
            .Select(mail => mail.Fields.Text("ask"));
        var gifts = waiting.Concat(books.Paid.Values).CountBy(ask => ask).ToDictionary();
        var missing = donated.Sum(ask => Math.Max(0, ask.Value - gifts.GetValueOrDefault(ask.Key)));
        Expect(donated.All(ask => gifts.GetValueOrDefault(ask.Key) <= ask.Value), "More gifts were paid than given");
        Expect(missing <= books.Forsaken, $"{missing} gifts are gone, and only {books.Forsaken} were forsaken");
    }

    void CheckMessages()
    {
        var texts = store.Find(new Query(Collections.Chat).Where("typeChat", "normal"))
            .Where(message => !Ids.IsNeighbour(message.Fields.Text("sender")))
            .Select(message => message.Fields.Text("message")).ToList();
        Expect(texts.Distinct().Count() == texts.Count, "A message was written twice");
    }

    void CheckRanks(Document board)
    {
        var places = store.Find(Ranks.Sort(Ranks.Of(store, board), board));
        Expect(places.Zip(places.Skip(1)).All(pair => pair.First.Fields.Whole("value") >= pair.Second.Fields.Whole("value")),
            $"The ranking {board.Id} is out of order");
        if (places.Count == 0) return;
        var place = books.Requests % places.Count;
        var caller = new Caller(store, new(), places[place].Fields.Text("uid"));
        var answer = Ranks.GetRank(caller, new() { ["leaderboardId"] = board.Id, ["uid"] = caller.Id });
        Expect(answer.Whole("currentRank") == place, $"{caller.Id} is told a wrong place in {board.Id}");
    }

    void Expect(bool holds, string otherwise)
    {
        if (!holds) books.Wrong.Add(otherwise);
    }
}
