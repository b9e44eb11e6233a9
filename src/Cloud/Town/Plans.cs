using System.Data.Common;

namespace Trillium.Cloud;

/// <summary>What neighbours are going to do, and when. It stands in the store, so it happens once, whoever is there to see to it.</summary>
static class Plans
{
    const int AtOnce = 10;

    /// <summary>Whatever was meant for a moment long gone is let be, but for gifts and answers to requests.</summary>
    static readonly TimeSpan patience = TimeSpan.FromHours(1);

    static readonly Dictionary<string, Action<Plan>> actions = new()
    {
        ["say"] = TeamLife.Say,
        ["day"] = TeamLife.LiveOn,
        ["ask"] = TeamLife.Ask,
        ["give"] = TeamLife.Give,
        ["join"] = TeamLife.Join,
        ["admit"] = TeamLife.Admit,
        ["accept"] = TeamLife.Accept,
    };

    public static void Add(Store store, string what, string guild, double minutes, Fields? about = null) =>
        store.Write(new(Collections.Plan, Ids.Next(store.NextStamp)), new Fields
        {
            ["what"] = what,
            ["guild"] = guild,
            ["at"] = Stamp.Of(store.Date + TimeSpan.FromMinutes(minutes)),
        }.Merge(about ?? []));

    /// <summary>Whether a team has this before it.</summary>
    public static bool Has(Store store, string what, string guild) => Count(store, what, guild) > 0;

    public static long Count(Store store, string what, string guild) =>
        store.Count(new Query(Collections.Plan).Where("guild", guild).Where("what", what));

    /// <summary>The team is gone.</summary>
    public static void Forget(Store store, string guild)
    {
        foreach (var plan in store.Find(new Query(Collections.Plan).Where("guild", guild))) store.Delete(plan.Path);
    }

    public static bool IsAnyDue(Store store) => Due(store).Count > 0;

    public static void Run(Store store, CloudSettings settings, Action<string> log)
    {
        foreach (var document in Due(store))
        {
            store.Delete(document.Path);
            var plan = new Plan(store, settings, document.Fields);
            if (plan.IsLateBy(patience) && plan.What == "say") continue;
            try
            {
                store.Attempt(() =>
                {
                    actions[plan.What](plan);
                    return true;
                });
            }
            catch (Refusal)
            {
                // The world has changed since: a member has gone, an ask is full.
            }
            catch (Exception error) when (error is not DbException)
            {
                log($"A neighbour failed at \"{plan.What}\": {error}");
            }
        }
    }

    /// <summary>Lets be what the neighbours of a team were about to say to each other.</summary>
    public static void Interrupt(Store store, string guild)
    {
        foreach (var plan in store.Find(new Query(Collections.Plan).Where("guild", guild).Where("what", "say")))
            if (plan.Fields.Flag("isTalk")) store.Delete(plan.Path);
    }

    static List<Document> Due(Store store) =>
        store.Find(new Query(Collections.Plan).Where("at", Comparison.LessOrEqual, Stamp.Of(store.Date)) with { Limit = AtOnce });
}
