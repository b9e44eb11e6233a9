using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>A day on the map: its chest, and a plate with its number and the marks of its games. It stands at 0, 0.</summary>
sealed class DayStop : Box
{
    public const float DoneSize = 0.86f, PresentSize = 1.62f;
    const float LastSize = 1.26f;

    /// <param name="day">Counted from 0.</param>
    /// <param name="won">How many of its games the player has won.</param>
    /// <param name="isOpen">Whether its day has come.</param>
    /// <param name="isPresent">Whether its games are the next ones.</param>
    public DayStop(SpecialWeekArt art, int day, int won, bool isOpen, bool isPresent) : base($"day {day + 1}")
    {
        var isDone = won == SpecialWeekMasterData.GamesPerLevel;
        var isLast = day == SpecialWeekChest.All.Count - 1;
        Zoom = UsualSize = isDone ? DoneSize : isPresent ? PresentSize : isLast ? LastSize : 1;
        var chest = art.Chest(isDone ? "open" : isOpen ? "" : isLast ? "last" : "locked");
        var number = isDone ? Stroked("#1F5B4A") : isPresent ? Stroked("#94500C") : Look.Text with { Weight = FontWeight.ExtraBold, Top = art.Ink };
        Children =
        [
            Lay(art.Mound, -112, -50, 240, 104),
            Chest = Lay(chest, -76, -136, 152, 133),
            Lay(isDone ? "holiday/plate-done" : isPresent ? "holiday/plate-today" : art.LockedPlate, -112, -14, 214, 90),
            .. Marks = [.. Enumerable.Range(0, SpecialWeekMasterData.GamesPerLevel)
                .Select(game => Lay(art.MarkOf(game, won, isPresent), -36 + 36 * game, 5, 44, 44))],
            new Label($"{day + 1}", number with { Size = day < 9 ? 36 : 31 })
            {
                Anchor = Anchor.TopLeft, Position = new(-72, 27), Size = new(70, 50),
            },
        ];
        if (isDone) Add(Lay("icons/check", 27, -55, 62, 62));
        Add(new Control("look") { Anchor = Anchor.TopLeft, Position = new(-5, -30), Size = new(214, 212), OnClick = () => Tapped?.Invoke() });
    }

    /// <summary>The player wants to know what is with this day.</summary>
    public event Action? Tapped;

    public float UsualSize { get; }
    public Image Chest { get; }
    public Image[] Marks { get; }

    static TextStyle Stroked(Color stroke) => Look.Mark with { Stroke = stroke };

    static Image Lay(string picture, float x, float y, float width, float height) =>
        new(picture) { Anchor = Anchor.TopLeft, Position = new Vector2(x, y) + new Vector2(width, height) / 2, Size = new(width, height) };
}
