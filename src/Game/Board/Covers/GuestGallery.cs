using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Pictures of hidden guests that ./tool gallery draws for developers.</summary>
static class GuestGallery
{
    public static void Register(Gallery gallery)
    {
        // Show guests in front of backgrounds in different colours.
        gallery.Add("guests-dealt", () => Play(24, tapCount: 0));
        gallery.Add("guests-leaves", () => Play(128, tapCount: 2));
        gallery.Add("guests-last-leaf", () => Play(268, tapCount: 3));
        gallery.Add("guests-found", () => TapGuest(secondsAfterTap: 0.75f));
        gallery.Add("guests-counted", () => TapGuest(secondsAfterTap: 1.5f));
        gallery.AddStrip("guest-found", 1.5f, () => TapGuest(secondsAfterTap: 0));
        gallery.AddStrip("guest-leaves", 0.9f, () => Play(24, tapCount: 1, secondsAtEnd: 0));
        gallery.AddStrip("guest-leaving", 0.9f, () => Play(24, tapCount: 4, secondsAtEnd: 0));
        gallery.Add("guests-hunted", () => TapGuest(secondsAfterTap: 0.75f, new("mushroom", "kit/mushroom")));
        gallery.Add("lesson-guests", () => ShowLesson(24));
        gallery.Add("lesson-guests-right", () => ShowLesson(19));
    }

    sealed class GuestFeature(TileGuest guest) : Feature, ITileGuests
    {
        public TileGuest Guest => guest;
        public override ITileGuests Guests => this;
        public string Id => "gallery";
        public bool AreInNextLevel => true;
        public int Points { get; set; }
        public void OnEnterGame(int guestCount) { }
        public void OnGuestFound() { }
    }

    static IEnumerator<Wait> Play(int levelNumber, int tapCount, float secondsAtEnd = 0.4f, bool isLessonCompleted = true, TileGuest? guest = null)
    {
        Features.I.Add(new GuestFeature(guest ?? TileGuest.Ladybird));
        TutorialController.IsTileGuestLessonCompleted.Value = isLessonCompleted;
        yield return Wait.For(BoardGallery.Play(levelNumber, tapCount: 0));
        var level = GameController.I.Level!;
        for (; tapCount > 0; tapCount--)
        {
            level.Tap(level.FreeTiles.First(tile => !tile.IsWCTile));
            yield return Wait.Seconds(tapCount > 1 ? 0.8f : secondsAtEnd);
        }
    }

    static IEnumerator<Wait> TapGuest(float secondsAfterTap, TileGuest? guest = null)
    {
        yield return Wait.For(Play(24, tapCount: 1, secondsAtEnd: 1, guest: guest));
        var level = GameController.I.Level!;
        level.Tap(level.FreeTiles.First(tile => tile.IsWCTile));
        yield return Wait.Seconds(secondsAfterTap);
    }

    static IEnumerator<Wait> ShowLesson(int levelNumber)
    {
        yield return Wait.For(Play(levelNumber, tapCount: 0, isLessonCompleted: false));
        yield return Wait.Seconds(1.7f);
    }
}
