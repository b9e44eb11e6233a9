using Trillium.Engine;

namespace Trillium.Kit;

public static class KitPictures
{
    public static void Hang(Gallery gallery) => gallery.Add("kit", () => new Canvas
    {
        Children =
        [
            new Skin("scenes/garden"),
            new PushButton("PLAY", Look.Honey) { Y = 200 },
            new PushButton("RESUME", Look.Leaf) { Y = 420, X = -250, Size = new(400, 150) },
            new PushButton("HOME", Look.Sky) { Y = 420, X = 250, Size = new(400, 150) },
            new PushButton("LEAVE", Look.Petal) { Y = 620, X = -250, Size = new(340, 130), LetterSize = 50 },
            new PushButton("LOCKED", Look.Leaf) { Y = 620, X = 250, Size = new(340, 130), LetterSize = 50, Interactable = false },
        ],
    });
}
