using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Pictures of combos that ./tool gallery draws for developers.</summary>
static class ComboGallery
{
    public static void Register(Gallery gallery)
    {
        foreach (var combo in new[] { 1, 5, 20 }) gallery.Add($"combo-{combo}", () => ShowCombo(combo));
        gallery.Add("combo-revived", ShowComboBesideTiles);
    }

    /// <summary>Shows a combo after a revive, when tiles lie beside the dock.</summary>
    static IEnumerator<Wait> ShowComboBesideTiles()
    {
        yield return Wait.For(BoardGallery.LoseAndRevive());
        yield return Wait.For(SimulateCombo(GameController.I.Level!, 12));
    }

    static IEnumerator<Wait> ShowCombo(int comboMultiplier)
    {
        BoardGallery.SkipToLevel(24);
        var level = BoardGallery.LoadBoard(BoardGallery.RingLayout);
        yield return Wait.Until(() => !level.IsBusy);
        yield return Wait.For(SimulateCombo(level, comboMultiplier));
    }

    /// <summary>Simulates matches in quick succession, as if triples left the dock.</summary>
    static IEnumerator<Wait> SimulateCombo(LevelController level, int comboMultiplier)
    {
        for (var i = 1; i < comboMultiplier; i++)
        {
            yield return Wait.Seconds(0.8f);
            GameController.I.Page.OnMatchCombined(level,
                level.Dock.GetSlotPosition(1) + 1.6f * LevelScaler.WorldUnit * level.Scaler.BoardDirection, 0);
        }
        yield return Wait.Seconds(0.5f);
    }
}
