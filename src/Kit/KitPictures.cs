using Trillium.Engine;

namespace Trillium.Kit;

public static class KitPictures
{
    public static void Hang(Gallery gallery)
    {
        gallery.Add("kit", Buttons);
        gallery.Add("kit-panel", Panels);
    }

    static Canvas Buttons() => new()
    {
        Children =
        [
            new Backdrop("garden"),
            new Counter("kit/coin") { Position = new(-365, 78), Number = { Value = 1250 }, OnPlus = () => { } },
            new RoundButton("kit/gear") { Position = new(457, 84) },
            new ProgressBar { Position = new(-264, 498), Size = new(425, 57), Share = 14 / 20f, Text = "14 / 20" },
            new ProgressBar(Look.Petal) { Position = new(276, 498), Size = new(425, 57), Share = 3 / 10f, Text = "3 / 10" },
            new SideButton("kit/gift", "Daily") { Position = new(-434, 691), News = 1 },
            new SideButton("kit/piggy", "Piggy") { Position = new(-434, 899) },
            new SideButton("kit/wheel", "2 d 6 h") { Position = new(434, 691), News = 12 },
            new PushButton("PLAY", Look.Honey) { Y = 1552, Size = new(580, 213) },
            new PushButton("RESUME", Look.Leaf) { Y = 640, X = 0, Size = new(400, 150) },
            new PushButton("HOME", Look.Sky) { Y = 820, X = 0, Size = new(340, 125) },
            new PushButton("LEAVE", Look.Petal) { Y = 980, X = 0, Size = new(340, 125) },
            new PushButton("900", Look.Leaf) { Y = 1140, X = 0, Icon = "kit/coin" },
            new PushButton("LOCKED", Look.Leaf) { Y = 1320, X = -250, Size = new(340, 125), Interactable = false },
            new PushButton("FREE", Look.Leaf) { Y = 1320, X = 250, Size = new(340, 125), Icon = "icons/video", IconOff = "icons/video-off", Interactable = false },
        ],
    };

    static Canvas Panels() => new()
    {
        Children =
        [
            new Backdrop("glade"),
            new Veil(),
            new Panel("Level complete!")
            {
                Y = 900, Size = new(900, 1160), OnClose = () => { },
                Children =
                [
                    new ProgressBar { Y = 500, Size = new(680, 72), Share = 0.62f },
                    new Toggle(() => true, _ => { }) { Y = 320, X = -120 },
                    new Toggle(() => false, _ => { }) { Y = 320, X = 120 },
                    new PushButton("NEXT", Look.Honey) { Y = 830, Size = new(530, 194) },
                    new PushButton("HOME", Look.Sky) { Y = 1010, Size = new(340, 125) },
                ],
            },
            new Card { Y = 1700, Size = new(700, 300) },
        ],
    };
}
