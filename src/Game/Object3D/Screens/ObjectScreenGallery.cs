using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Gallery entries of the screens before a game on the table: lessons and booster selection.</summary>
static class ObjectScreenGallery
{
    public static void Register(Gallery gallery)
    {
        foreach (var lesson in (VideoTutorial[])[VideoTutorial.Drag, VideoTutorial.HiddenObject, VideoTutorial.LinkedObject])
        {
            var name = $"lesson-{lesson.Title.Replace(' ', '-').ToLowerInvariant()}";
            gallery.Add(name, () => OpenAtHome(30, () => StateManager.I.Open(new StateVideoTutorial(lesson)), seconds: 2.2f));
            gallery.AddStrip(name, 5, () => OpenAtHome(30, () => StateManager.I.Open(new StateVideoTutorial(lesson)), seconds: 0.5f));
        }
        gallery.Add("boosters-locked", () => ShowSelection(16));
        gallery.Add("boosters-none", () => ShowSelection(30));
        gallery.Add("boosters-some", () => ShowSelection(30, () =>
        {
            foreach (var booster in TimedBooster.All) booster.Stock.Set(3);
            TimedBooster.Thunder.IsActive = true;
        }));
        gallery.Add("boosters-unlimited", () => ShowSelection(30, () => TimedBooster.ExtraTime.Reward.Grant(45, "gallery")));
        foreach (var booster in TimedBooster.All)
            gallery.Add($"shop-{booster.Title.Replace(' ', '-').ToLowerInvariant()}",
                () => OpenAtHome(30, () => StateManager.I.LoadPopup(booster.ShopPopUp)));
    }

    static IEnumerator<Wait> ShowSelection(int level, Action? before = null) => OpenAtHome(level, () =>
    {
        before?.Invoke();
        StateBoosterSelection.ShowIfUnlocked($"LEVEL {level}", () => { });
    });

    static IEnumerator<Wait> OpenAtHome(int level, Action open, float seconds = 1.5f)
    {
        GameData.SetLevel(level - 1);
        StateManager.I.ShowFirst("Home", callsOnEnter: false);
        yield return Wait.Seconds(1);
        open();
        yield return Wait.Seconds(seconds);
    }
}
