using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Pictures of level lessons that ./tool gallery draws for developers.</summary>
static class LessonGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("lesson-first", () => Play(Constant.LvTutorial));
        gallery.Add("lesson-first-second-row", () => Play(Constant.LvTutorial, tapCount: 3));
        gallery.Add("lesson-combo", () => Play(Constant.LvUnlockCombo));
        gallery.Add("lesson-undo-take", () => Play(Constant.LvUnlockUndo));
        gallery.Add("lesson-undo", () => Play(Constant.LvUnlockUndo, tapCount: 1));
        gallery.Add("lesson-magnet", () => Play(Constant.LvUnlockHint));
        gallery.Add("lesson-shuffle", () => Play(Constant.LvUnlockShuffle));
        gallery.Add("lesson-extra", () => Play(Constant.LvUnlockExtraBox));
        gallery.Add("lesson-hidden", () => Play(12, showsHiddenPictureLesson: true));
        gallery.Add("lesson-combo-dock-on-top", () => BoardGallery.WithDockOnTop(Play(Constant.LvUnlockCombo)));
        gallery.Add("lesson-undo-dock-on-top", () => BoardGallery.WithDockOnTop(Play(Constant.LvUnlockUndo, tapCount: 1)));
    }

    /// <summary>Shows the lesson of a level, after this many taps on tiles.</summary>
    static IEnumerator<Wait> Play(int levelNumber, int tapCount = 0, bool showsHiddenPictureLesson = false)
    {
        BoardGallery.SkipToLevel(levelNumber);
        TutorialController.IsHiddenPictureLessonCompleted.Value = !showsHiddenPictureLesson;
        Gameplay.I.PlayGame("gallery", 0);
        var game = GameController.I;
        yield return Wait.Until(() => game.Lessons.IsLessonRunning);
        for (; tapCount > 0; tapCount--)
        {
            yield return Wait.Seconds(0.5f);
            game.Level!.Tap(game.Level.FreeTiles.First());
        }
        yield return Wait.Seconds(1.7f);
    }
}
