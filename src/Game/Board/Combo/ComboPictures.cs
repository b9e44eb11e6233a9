using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

static class ComboPictures
{
    public static void Register(Gallery gallery)
    {
        foreach (var combo in new[] { 1, 5, 20 }) gallery.Add($"combo-{combo}", () => Match(combo));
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
