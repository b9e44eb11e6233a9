using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>What comes before a game on the table: its lessons, and what the player takes along.</summary>
static class ObjectScreenPictures
{
    public static void Register(Gallery gallery)
    {
        foreach (var lesson in (VideoTutorial[])[VideoTutorial.Drag, VideoTutorial.HiddenObject, VideoTutorial.LinkedObject])
        {
            var name = $"lesson-{lesson.Title.Replace(' ', '-').ToLowerInvariant()}";
            gallery.Add(name, () => AtHome(30, () => StateManager.I.Open(new StateVideoTutorial(lesson)), seconds: 2.2f));
            gallery.AddStrip(name, 5, () => AtHome(30, () => StateManager.I.Open(new StateVideoTutorial(lesson)), seconds: 0.5f));
        }
        gallery.Add("boosters-locked", () => Choose(16));
        gallery.Add("boosters-none", () => Choose(30));
        gallery.Add("boosters-some", () => Choose(30, () =>
        {
            foreach (var booster in TimedBooster.All) booster.Stock.Set(3);
            TimedBooster.Thunder.IsActive = true;
        }));
        gallery.Add("boosters-unlimited", () => Choose(30, () => TimedBooster.ExtraTime.Reward.Grant(45, "gallery")));
        foreach (var booster in TimedBooster.All)
            gallery.Add($"shop-{booster.Title.Replace(' ', '-').ToLowerInvariant()}", () => AtHome(30, () => StateManager.I.LoadPopup(booster.Shop)));
    }

    static IEnumerator<Wait> Choose(int level, Action? before = null) => AtHome(level, () =>
    {
        before?.Invoke();
        StateBoosterSelection.Ask($"LEVEL {level}", () => { });
    });

    static IEnumerator<Wait> AtHome(int level, Action open, float seconds = 1.5f)
    {
        GameData.SetLevel(level - 1);
        StateManager.I.Begin("Home", enters: false);
        yield return Wait.Seconds(1);
        open();
        yield return Wait.Seconds(seconds);
    }
}
