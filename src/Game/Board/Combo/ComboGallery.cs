using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Pictures of combos that ./tool gallery draws for developers.</summary>
static class ComboGallery
{
    public static void Register(Gallery gallery)
    {
        foreach (var combo in new[] { 1, 5, 20 }) gallery.Add($"combo-{combo}", () => Match(combo));
        gallery.Add("combo-revived", MatchBesideTiles);
    }

    /// <summary>After a revive, tiles lie beside the dock.</summary>
    static IEnumerator<Wait> MatchBesideTiles()
    {
        yield return Wait.For(BoardGallery.Revive());
        yield return Wait.For(Match(GameController.I.Level!, 12));
    }

    static IEnumerator<Wait> Match(int combo)
    {
        BoardGallery.SkipToLevel(24);
        var level = BoardGallery.LoadBoard(BoardGallery.Ring);
        yield return Wait.Until(() => !level.IsBusy);
        yield return Wait.For(Match(level, combo));
    }

    /// <summary>Simulates triples that leave the dock one after the other.</summary>
    static IEnumerator<Wait> Match(LevelController level, int combo)
    {
        for (var i = 1; i < combo; i++)
        {
            yield return Wait.Seconds(0.8f);
            GameController.I.Page.OnMatchCombined(level,
                level.Dock.GetSlotPosition(1) + 1.6f * LevelScaler.WorldUnit * level.Scaler.BoardDirection, 0);
        }
        yield return Wait.Seconds(0.5f);
    }
}
