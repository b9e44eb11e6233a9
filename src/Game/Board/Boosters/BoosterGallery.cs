using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Pictures of boosters in a level that ./tool gallery draws for developers.</summary>
static class BoosterGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("booster-undo", () => Use(BoosterType.TileReturn, 0.28f));
        gallery.Add("booster-shuffle", () => Use(BoosterType.Shuffle, 0.35f));
        gallery.Add("booster-shuffling", () => Use(BoosterType.Shuffle, 0.95f));
        gallery.Add("booster-magnet", () => Use(BoosterType.Hint, 0.45f));
        gallery.Add("booster-extra", () => Use(BoosterType.ExtraBox, 0.4f));
        gallery.Add("booster-extra-place", () => Use(BoosterType.ExtraBox, 1.2f));
        gallery.Add("boosters", ShowButtonStates);
        gallery.Add("boosters-eight", () => ReplaceBar(8));
        gallery.Add("boosters-five", () => ReplaceBar(5));
    }

    /// <summary>Uses a booster in a level, and ends this many seconds after the tap on its button.</summary>
    static IEnumerator<Wait> Use(BoosterType type, float seconds)
    {
        BoardGallery.SkipToLevel(24);
        var level = BoardGallery.LoadBoard(BoardGallery.RingLayout);
        yield return Wait.Until(() => !level.IsBusy);
        foreach (var tile in level.FreeTiles.Take(5).ToArray()) level.Tap(tile);
        yield return Wait.Seconds(1);
        GameController.I.Page.Boosters.GetPanel(type).Click();
        yield return Wait.Seconds(seconds);
    }

    /// <summary>Replaces the booster bar by one with this many buttons.</summary>
    static IEnumerator<Wait> ReplaceBar(int count)
    {
        BoardGallery.SkipToLevel(24);
        var level = BoardGallery.LoadBoard(BoardGallery.RingLayout);
        var page = GameController.I.Page;
        page.Boosters.Active = false;
        var bar = page.Add(new PUUIController(Enumerable.Range(0, count).Select(i => BoosterType.AllBoosters[i % BoosterType.AllBoosters.Count]))
        {
            Y = page.Boosters.Y,
        });
        bar.OnLevelStarted(level.Boosters);
        yield return Wait.Until(() => !level.IsBusy);
        level.Tap(level.FreeTiles.First());
        yield return Wait.Seconds(1);
    }

    /// <summary>Shows booster buttons in four states: without an effect now, out of stock, usable and locked.</summary>
    static IEnumerator<Wait> ShowButtonStates()
    {
        BoardGallery.SkipToLevel(8);
        BoosterType.Shuffle.Stock.Set(0);
        BoosterType.Hint.Stock.Set(128);
        var level = BoardGallery.LoadBoard(BoardGallery.RingLayout);
        yield return Wait.Until(() => !level.IsBusy);
        yield return Wait.Seconds(0.5f);
    }
}
