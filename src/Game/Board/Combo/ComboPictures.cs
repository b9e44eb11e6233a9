using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

static class ComboPictures
{
    public static void Register(Gallery gallery)
    {
        foreach (var combo in new[] { 1, 5, 20 }) gallery.Add($"combo-{combo}", () => Match(combo));
        gallery.Add("combo-revived", MatchBesideTiles);
    }

    /// <summary>After a second chance tiles lie before the dock.</summary>
    static IEnumerator<Wait> MatchBesideTiles()
    {
        yield return Wait.For(BoardPictures.Revive());
        for (var i = 1; i < 12; i++) GameController.I.Page.OnMatchCombined(GameController.I.Level!, new(272, 1372), 0);
        yield return Wait.Seconds(0.5f);
    }

    static IEnumerator<Wait> Match(int combo)
    {
        BoardPictures.Reach(24);
        var level = BoardPictures.Lay(BoardPictures.Ring);
        yield return Wait.Until(() => !level.IsBusy);
        for (var i = 1; i < combo; i++)
        {
            yield return Wait.Seconds(0.8f);
            GameController.I.Page.OnMatchCombined(level, new(272, 1372), 0);
        }
        yield return Wait.Seconds(0.5f);
    }
}
