using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Restarts the game when the player comes home in another season than that of the last start, because art and music are chosen at the
/// start.</summary>
public sealed class SeasonFeature : Feature
{
    public override void OnHomeOpened(int visit)
    {
        if (SpecialThemeManager.I.IsOutdated) Game.Current.Scope.Run(Restart(), "New season");
    }

    static IEnumerator<Wait> Restart()
    {
        // Do not interrupt a popup, or a level that the player has started at once.
        yield return Wait.Until(() => StateManager.I.IsHomeIdle);
        GameRestart.Start();
    }
}
