using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Hands the live events their settings and lets their seasons begin and end. None ends while a level is played: what the level brings
/// belongs to the season in which it began, or to the one that is found meanwhile when the game goes on in a level. One event that fails keeps no
/// other from its turn.</summary>
public sealed class GameEventManager : Feature
{
    readonly HashSet<GameEvent> failed = [];
    bool isFetched;
    bool isInLevel;

    public GameEventManager() => Game.Current.Scope.Every(1, Update);

    public static IEnumerable<GameEvent> GameEvents => Features.I.All.OfType<GameEvent>();

    /// <summary>What the player has earned and not opened yet.</summary>
    public override IEnumerable<HomeStep> Steps => [new(HomeMoment.PendingRewards, PendingRewards.Open)];

    public override void OnLevelStart(int level) => isInLevel = true;
    public override void OnLevelEnd(LevelResult result) => isInLevel = false;

    /// <summary>The settings were fetched, well or badly.</summary>
    public void FetchConfig()
    {
        isFetched = true;
        Tell(each => each.FetchConfig());
        Update();
    }

    void Update()
    {
        if (!isFetched || GameEvent.Now is not { } now) return;
        Tell(each =>
        {
            if (!isInLevel || !each.HasSeason) each.Update(now);
        });
    }

    void Tell(Action<GameEvent> call)
    {
        foreach (var each in GameEvents)
            if (!failed.Contains(each) && !Guard.Try(each, each, call)) failed.Add(each);
    }
}
