using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Refunds coins paid in an interrupted game on the 3D table, and lets developers start a game.</summary>
public static class ObjectModule
{
    /// <param name="play">Starts a game in the given mode from the home screen.</param>
    public static void Register(Game game, Action<GameModeController> play)
    {
        TableController.PaidCoins.Refund();
        if (DeveloperPanel.I is not { } panel) return;
        var table = game.Persistent.Add(new PracticeTable());
        panel.Add("Table", () => $"game {TableProgress.Level + 1}",
        [
            ("+1", () => TableProgress.OnClear(0)),
            ("PLAY", () => panel.CloseAndOpen(() => play(table))),
        ]);
    }
}
