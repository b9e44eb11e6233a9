using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

static class BoosterPictures
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("booster-undo", () => Use(BoosterType.TileReturn, 0.28f));
        gallery.Add("booster-shuffle", () => Use(BoosterType.Shuffle, 0.35f));
        gallery.Add("booster-shuffling", () => Use(BoosterType.Shuffle, 0.95f));
        gallery.Add("booster-magnet", () => Use(BoosterType.Hint, 0.45f));
        gallery.Add("booster-extra", () => Use(BoosterType.ExtraBox, 0.4f));
        gallery.Add("booster-extra-place", () => Use(BoosterType.ExtraBox, 1.2f));
        gallery.Add("boosters", Bar);
    }

    /// <summary>A booster this many seconds after the tap.</summary>
    static IEnumerator<Wait> Use(BoosterType type, float seconds)
    {
        BoardPictures.Reach(24);
        var level = BoardPictures.Lay(BoardPictures.Ring);
        yield return Wait.Until(() => !level.IsBusy);
        foreach (var tile in level.FreeTiles.Take(5).ToArray()) level.Tap(tile);
        yield return Wait.Seconds(1);
        GameController.I.Page.Boosters.GetPanel(type).Click();
        yield return Wait.Seconds(seconds);
    }

    /// <summary>One that would do nothing now, one to be had, one in use, one that is still to come.</summary>
    static IEnumerator<Wait> Bar()
    {
        BoardPictures.Reach(8);
        BoosterType.Shuffle.Stock.Set(0);
        BoosterType.Hint.Stock.Set(128);
        var level = BoardPictures.Lay(BoardPictures.Ring);
        yield return Wait.Until(() => !level.IsBusy);
        yield return Wait.Seconds(0.5f);
    }
}
