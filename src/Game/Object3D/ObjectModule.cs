using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Brings the table into the house.</summary>
public static class ObjectRoom
{
    /// <param name="play">Leads from home into a game of this kind.</param>
    public static void Register(Game game, Action<GameModeController> play)
    {
        TableController.Paid.GiveBack();
        if (DeveloperPanel.I is not { } panel) return;
        var table = game.Lasting.Add(new PracticeTable());
        panel.Add("Table", () => $"game {TableProgress.Level + 1}",
        [
            ("+1", () => TableProgress.OnClear(0)),
            ("PLAY", () => panel.Leave(() => play(table))),
        ]);
    }
}
