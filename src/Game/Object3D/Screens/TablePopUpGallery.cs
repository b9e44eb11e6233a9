using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Pictures of the popups for games on the 3D table (lessons, booster selection and booster shop) that <c>./tool gallery</c> draws for
/// developers.</summary>
static class TablePopUpGallery
{
    public static void Register(Gallery gallery)
    {
        foreach (var lesson in (TableLesson[])[TableLesson.TakeTriple, TableLesson.HiddenObject, TableLesson.LinkedObject])
        {
            var name = $"lesson-{lesson.Title.Replace(' ', '-').ToLowerInvariant()}";
            gallery.Add(name, () => OpenAtHome(30, () => StateManager.I.Open(new StateVideoTutorial(lesson)), secondsBeforePicture: 2.2f));
            gallery.AddStrip(name, 5, () => OpenAtHome(30, () => StateManager.I.Open(new StateVideoTutorial(lesson)), secondsBeforePicture: 0.5f));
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

    static IEnumerator<Wait> ShowSelection(int levelNumber, Action? prepare = null) => OpenAtHome(levelNumber, () =>
    {
        prepare?.Invoke();
        StateBoosterSelection.ShowOrStartGame($"LEVEL {levelNumber}", () => { });
    });

    static IEnumerator<Wait> OpenAtHome(int levelNumber, Action open, float secondsBeforePicture = 1.5f)
    {
        GameData.SetLevel(levelNumber - 1);
        StateManager.I.ShowFirst("Home", callsOnEnter: false);
        yield return Wait.Seconds(1);
        open();
        yield return Wait.Seconds(secondsBeforePicture);
    }
}
