using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Passes settings to the live events and updates their seasons every second. No season ends during a level, so that the result still counts
/// for it; one may begin, because the game can start in the middle of a level. An event that throws an exception is no longer called; the others
/// continue.</summary>
public sealed class GameEventManager : Feature
{
    readonly HashSet<GameEvent> failed = [];
    bool isFetched;
    bool isInLevel;

    public GameEventManager() => Game.Current.Scope.Every(1, Update);

    public static IEnumerable<GameEvent> GameEvents => Features.I.All.OfType<GameEvent>();

    /// <summary>Opens the reward boxes that the player has not claimed yet.</summary>
    public override IEnumerable<HomeStep> HomeSteps => [new(HomeStepKind.PendingRewards, PendingRewards.Open)];

    public override void OnLevelStart(int level) => isInLevel = true;
    public override void OnLevelEnd(LevelResult result) => isInLevel = false;

    /// <summary>Called when fetching the remote settings has succeeded or failed.</summary>
    public void FetchConfig()
    {
        isFetched = true;
        ForEachEvent(each => each.FetchConfig());
        Update();
    }

    void Update()
    {
        if (!isFetched || GameEvent.Now is not { } now) return;
        ForEachEvent(each =>
        {
            if (!isInLevel || !each.HasSeason) each.Update(now);
        });
    }

    void ForEachEvent(Action<GameEvent> action)
    {
        foreach (var each in GameEvents)
            if (!failed.Contains(each) && !SafeCall.Try(each, each, action)) failed.Add(each);
    }
}
