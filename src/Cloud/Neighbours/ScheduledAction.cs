using System.Data.Common;

namespace Trillium.Cloud;

/// <summary>An action of a neighbour, a simulated player, that was scheduled and is due now.</summary>
sealed class ScheduledAction(Store store, CloudSettings settings, Fields details)
{
    /// <summary>Messages that are later than this are skipped, for example if the cloud was not running.</summary>
    static readonly TimeSpan maxMessageDelay = TimeSpan.FromHours(1);

    static readonly Dictionary<string, Action<ScheduledAction>> handlers = new()
    {
        ["say"] = TeamActions.Say,
        ["day"] = TeamActions.RunRoutine,
        ["ask"] = TeamActions.AskForCoins,
        ["give"] = TeamActions.GiveGift,
        ["join"] = TeamActions.JoinTeam,
        ["admit"] = TeamActions.AcceptApplication,
        ["accept"] = TeamActions.AcceptInvitation,
        ["visit"] = Cloud.Neighbours.MoveToCountry,
    };

    public Fields Details => details;
    public Store Store => store;
    public Random Random { get; } = store.NewRandom();
    /// <summary>The team as it was when the action began.</summary>
    public Document Guild { get; } = store.Read(new(Collections.Guild, details.GetString("guild")));

    /// <summary>Neighbours who were in the team when the action began, in a new random order at each call.</summary>
    public List<Caller> Neighbours =>
        Members.GetAll(Guild.Fields).Select(member => member.GetString("uid")).Where(Ids.IsNeighbour)
            .OrderBy(_ => Random.Next()).Select(CreateCaller).ToList();

    public Caller CreateCaller(string id) => new(store, settings, id);

    /// <summary>Executes a batch of due actions.</summary>
    public static void RunBatch(Store store, CloudSettings settings, Action<string> log)
    {
        foreach (var document in NeighbourSchedule.FindDue(store))
        {
            store.Delete(document.Path);
            var kind = document.Fields.GetString("what");
            if (kind == "say" && document.Fields.GetTimestamp("at") is { } due && due.Time + maxMessageDelay < store.UtcNow) continue;
            try
            {
                store.RunInSavepoint(() =>
                {
                    handlers[kind](new(store, settings, document.Fields));
                    return true;
                });
            }
            catch (RequestRejectedException)
            {
                // Skip the action: a member may have left since it was scheduled, for example.
            }
            catch (Exception error) when (error is not DbException)
            {
                log($"Unexpected error in a neighbour's action \"{kind}\": {error}");
            }
        }
    }
}
