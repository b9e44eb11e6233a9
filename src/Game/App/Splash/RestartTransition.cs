using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>The second half of the transition of a <see cref="GameRestart"/>: covers the new game with petals until its home screen is
/// ready.</summary>
/// <param name="main">The scene below the petals.</param>
public sealed class RestartTransition(Scene main) : PetalTransition
{
    const float MaxWait = 4;

    protected override void OnCreate()
    {
        Layer = Layers.Splash;
        Close();
        Run(LoadHome());
    }

    IEnumerator<Wait> LoadHome()
    {
        using var shield = StateManager.I.EnableShield();
        Game.Persistent.Add(new GameManager());
        var deadline = Game.Clock.Game + MaxWait;
        while (true)
        {
            var load = Game.Load(main);
            yield return Wait.Until(() =>
                load.Error is not null || (load.IsDone && (FirebaseRemoteConfigMgr.IsFinished || Game.Clock.Game > deadline)));
            if (load.Error is null) StateManager.I.ShowFirst("Home", callsOnEnter: true);
            if (StateManager.I.CurrentState is not null) break;
            var isConfirmed = false;
            var notice = Add(FailureCard.ForStartupError(() => isConfirmed = true));
            yield return Wait.Until(() => isConfirmed);
            notice.Destroy();
        }
        IAds.I?.ShowBannerOnEnter();
        yield return Wait.Until(() => Game.Find<Window>() is not { IsArtReady: false } || Game.Clock.Game > deadline);
        Open();
        yield return Wait.Seconds(Duration - CoverTime);
        Destroy();
    }
}
