using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Covers a game that was built anew with the petals that closed over the former one, until its home stands.</summary>
/// <param name="main">Everything that lies below the petals.</param>
public sealed class Reopening(Scene main) : PetalTransition
{
    const float LongestWait = 4;

    protected override void OnCreate()
    {
        Layer = Layers.Transition;
        Close();
        Run(Arrive());
    }

    IEnumerator<Wait> Arrive()
    {
        using var shield = StateManager.I.EnableShield();
        Game.Lasting.Add(new GameManager());
        var load = Game.Load(main);
        var end = Game.Clock.Game + LongestWait;
        yield return Wait.Until(() => load.IsDone && (FirebaseRemoteConfigMgr.IsFinish || Game.Clock.Game > end));
        StateManager.I.Begin("Home", enters: true);
        IAds.I?.ShowBannerOnEnter();
        yield return Wait.Until(() => Game.Find<Window>() is not { IsArtReady: false } || Game.Clock.Game > end);
        Open();
        yield return Wait.Seconds(Length - CoverTime);
        Destroy();
    }
}
