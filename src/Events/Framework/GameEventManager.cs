using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Updates the seasons of live events every second. During a level a season can begin but not end, so that the level still counts.</summary>
public sealed class GameEventManager : Feature
{
    /// <summary>Events that have thrown an exception and are no longer updated.</summary>
    readonly HashSet<GameEvent> failedEvents = [];
    bool hasReadConfig;
    bool isInLevel;

    public GameEventManager() => Game.Current.Scope.Every(1, Update);

    public static IEnumerable<GameEvent> GameEvents => Features.I.All.OfType<GameEvent>();

    /// <summary>Opens the event rewards that the player has not claimed yet.</summary>
    public override IEnumerable<HomeStep> HomeSteps => [new(HomeStepKind.PendingRewards, PendingRewards.Open)];

    public override void OnLevelStart(int level) => isInLevel = true;
    public override void OnLevelEnd(LevelResult result) => isInLevel = false;

    /// <summary>Lets the live events read their settings, after an attempt to fetch new ones. Despite its name, it fetches nothing.</summary>
    public void FetchConfig()
    {
        hasReadConfig = true;
        ForEachEvent(each => each.ReadConfig());
        GameEventConfig.WarnUnknownTypes([.. GameEvents.Select(each => each.Info.Id)]);
        Update();
    }

    void Update()
    {
        if (!hasReadConfig || GameEvent.Now is not { } now) return;
        ForEachEvent(each =>
        {
            if (!isInLevel || !each.HasSeason) each.Update(now);
        });
    }

    void ForEachEvent(Action<GameEvent> action)
    {
        foreach (var each in GameEvents)
            if (!failedEvents.Contains(each) && !SafeCall.Try(each, each, action)) failedEvents.Add(each);
    }
}
