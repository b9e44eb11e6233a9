using System.Data.Common;

namespace Trillium.Cloud;

/// <summary>One thing that a neighbour is going to do.</summary>
sealed class DuePlan(Store store, CloudSettings settings, Fields fields)
{
    /// <summary>Whatever was meant for a moment long gone is let be, but for gifts and answers to requests.</summary>
    static readonly TimeSpan patience = TimeSpan.FromHours(1);

    static readonly Dictionary<string, Action<DuePlan>> actions = new()
    {
        ["say"] = TeamLife.Say,
        ["day"] = TeamLife.LiveOn,
        ["ask"] = TeamLife.Ask,
        ["give"] = TeamLife.Give,
        ["join"] = TeamLife.Join,
        ["admit"] = TeamLife.Admit,
        ["accept"] = TeamLife.Accept,
        ["visit"] = Cloud.Neighbours.Visit,
    };

    public Fields About => fields;
    public Store Store => store;
    public Random Random { get; } = store.NewRandom();
    public Document Guild { get; } = store.Read(new(Collections.Guild, fields.Text("guild")));

    /// <summary>The neighbours in the team, in a new order each time.</summary>
    public List<Caller> Neighbours =>
        Members.Of(Guild.Fields).Select(member => member.Text("uid")).Where(Ids.IsNeighbour).OrderBy(_ => Random.Next()).Select(As).ToList();

    public Caller As(string id) => new(store, settings, id);

    /// <summary>Does what is due.</summary>
    public static void RunAll(Store store, CloudSettings settings, Action<string> log)
    {
        foreach (var document in Plans.FindDue(store))
        {
            store.Delete(document.Path);
            var what = document.Fields.Text("what");
            if (what == "say" && document.Fields.Stamp("at") is { } at && at.Date + patience < store.Date) continue;
            try
            {
                store.Attempt(() =>
                {
                    actions[what](new(store, settings, document.Fields));
                    return true;
                });
            }
            catch (Refusal)
            {
                // The world has changed since: a member has gone, an ask is full.
            }
            catch (Exception error) when (error is not DbException)
            {
                log($"A neighbour failed at \"{what}\": {error}");
            }
        }
    }
}
