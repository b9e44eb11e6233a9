using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Simulates months in minutes. Founders must soon have other members in their teams, and each player must see others in the ranking of
/// their country.</summary>
sealed class TownMonths(CloudHost host, ManualClock clock, Store store, Random random, AuditLog log)
{
    const int StepsPerDay = 96;

    static readonly CloudSettings settings = new() { MaxNeighbours = 400, Region = "SE" };

    /// <summary>Maximum time for which a founder is alone in a team.</summary>
    static readonly TimeSpan maxTimeAlone = TimeSpan.FromHours(1);

    /// <summary>Time for which a member who does not play any more still counts as company.</summary>
    static readonly TimeSpan maxAbsence = TimeSpan.FromDays(14);

    /// <summary>Time after which founders may return. By then, all neighbours (simulated players of the cloud) have left a team whose players are
    /// absent.</summary>
    static readonly TimeSpan longAbsence = TimeSpan.FromDays(16);

    static readonly string[] commonCountries = ["SE", "US", "DE", "BR", "FR", "GB", "ES", "PL"];
    static readonly string[] allCountries = [.. TextResources.Read("countries").SkipLast(1).Select(country => country[0])];

    readonly List<Visitor> visitors = [], formerFounders = [];
    readonly Queue<(DateTime Time, Visitor Founder)> pendingTeamChecks = [];
    int playerCount, founderCount, returnCount, minOtherMembers = int.MaxValue, minOthersInRanking = int.MaxValue;

    /// <summary>Simulates this number of months from autumn on, but stops after the first day with an error. Returns a summary.</summary>
    public static string Run(int months, string folder, Random random, AuditLog log)
    {
        var clock = new ManualClock { UtcNow = new(2026, 10, 15, 0, 0, 0, DateTimeKind.Utc) };
        var file = Path.Combine(folder, "cloud.db");
        using var host = new CloudHost(new SqliteDatabase(file), settings, clock, log.Errors.Add);
        host.Open();
        using var store = new Store(new SqliteDatabase(file), clock);
        return new TownMonths(host, clock, store, random, log).Run(clock.UtcNow.AddMonths(months));
    }

    string Run(DateTime end)
    {
        using var auditor = new Auditor(store, log);
        while (clock.UtcNow < end && log.Errors.Count == 0)
        {
            RunDay();
            if (clock.UtcNow.DayOfWeek != DayOfWeek.Monday) continue;
            auditor.Check();
            Console.WriteLine($"{clock.UtcNow:d MMM}: {visitors.Count,3} players, {store.Count(new(Collections.Neighbour)),3} neighbours, "
                + $"{store.Count(new(Collections.Guild)),3} teams");
        }
        return $"{playerCount} players, {founderCount} founders and {returnCount} who returned; "
            + $"at least {minOtherMembers} others in a founder's team and {minOthersInRanking} in a ranking";
    }

    void RunDay()
    {
        formerFounders.AddRange(visitors.Where(visitor => visitor.LastDay < clock.UtcNow && visitor.OwnTeamId.Length > 0));
        visitors.RemoveAll(visitor => visitor.LastDay < clock.UtcNow);
        var visits = visitors.Where(_ => random.Next(5) > 0).Select(visitor => (Action)(() => visitor.Play(random.Next(1, 4))))
            .Concat(Enumerable.Range(0, GetNewcomerCount(clock.UtcNow)).Select(_ => (Action)AddVisitor)).Append(ReturnToTeam)
            .ToLookup(_ => random.Next(StepsPerDay));
        for (var step = 0; step < StepsPerDay; step++)
        {
            foreach (var visit in visits[step]) visit();
            AdvanceTime(TimeSpan.FromDays(1.0 / StepsPerDay));
            while (pendingTeamChecks.TryPeek(out var check) && check.Time <= clock.UtcNow) CheckTeam(pendingTeamChecks.Dequeue().Founder);
        }
    }

    static int GetNewcomerCount(DateTime date) => date switch
    {
        { Month: 12, Day: > 16 } => 40,
        { Month: 1 } => 1,
        _ => 6,
    };

    /// <summary>Adds a new player, who may found or join a team.</summary>
    void AddVisitor()
    {
        playerCount++;
        var countries = random.Next(5) == 0 ? allCountries : commonCountries;
        var lastDay = clock.UtcNow.AddDays(random.Next(3) == 0 ? 0 : random.Next(30));
        var visitor = new Visitor(host, countries[random.Next(countries.Length)], random.Next(1, 60), lastDay);
        visitors.Add(visitor);
        visitor.Play(newLevels: 0, act: () =>
        {
            if (random.Next(4) == 0) visitor.CreateTeam();
            else if (random.Next(3) == 0) JoinTeam(visitor);
        });
        if (visitor.OwnTeamId.Length > 0)
        {
            founderCount++;
            pendingTeamChecks.Enqueue((clock.UtcNow + maxTimeAlone, visitor));
        }
        CheckRanking(visitor);
    }

    void JoinTeam(Visitor visitor)
    {
        var teams = store.Find(new(Collections.Guild)).Where(team => team.Fields.GetList("members").Count is > 3 and < 50
            && int.Parse(team.Fields.GetString("levelRequire")) <= visitor.Level).ToList();
        if (teams.Count > 0) visitor.JoinTeam(teams[random.Next(teams.Count)].Id);
    }

    /// <summary>Lets a founder come back after weeks.</summary>
    void ReturnToTeam()
    {
        if (formerFounders.Find(founder => founder.LastDay + longAbsence < clock.UtcNow) is not { } founder) return;
        returnCount++;
        formerFounders.Remove(founder);
        founder.Play(newLevels: 1);
        pendingTeamChecks.Enqueue((clock.UtcNow + maxTimeAlone, founder));
        CheckRanking(founder);
    }

    void CheckTeam(Visitor founder)
    {
        var otherMemberCount = Members.GetAll(store.Read(new(Collections.Guild, founder.OwnTeamId)).Fields).Select(member => member.GetString("uid"))
            .Count(id => Ids.IsNeighbour(id) || (id != founder.Id && PlayerActivity.GetLastSeen(store, id) + maxAbsence > clock.UtcNow));
        minOtherMembers = Math.Min(minOtherMembers, otherMemberCount);
        if (otherMemberCount == 0) log.Errors.Add($"{clock.UtcNow:d MMM}: {founder.Id} is alone in her team");
    }

    /// <summary>Gives neighbours a minute to move to the player's country, and then checks its ranking.</summary>
    void CheckRanking(Visitor visitor)
    {
        AdvanceTime(TimeSpan.FromMinutes(1));
        var otherCount = (int)store.Count(new Query(Collections.Rank).Where("leaderboardId", Leaderboards.Players)
            .Where("filterValue", visitor.Country)) - 1;
        minOthersInRanking = Math.Min(minOthersInRanking, otherCount);
        if (otherCount == 0) log.Errors.Add($"{clock.UtcNow:d MMM}: {visitor.Id} is alone in the ranking of {visitor.Country}");
    }

    /// <summary>Advances the clock, and lets the neighbours (simulated players of the cloud) do everything that is due.</summary>
    void AdvanceTime(TimeSpan time)
    {
        clock.Advance(time);
        do
        {
            clock.Advance(TimeSpan.FromSeconds(1));
            host.Work();
        }
        while (log.Errors.Count == 0 && (NeighbourSchedule.FindDue(store).Count > 0 || Neighbours.IsUpdateDue(store, settings)));
    }
}
