using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>A day on a feast's map: its chest, and a plate with its number and a mark for each game.</summary>
sealed class DayStop : Box
{
    public const float DoneZoom = 0.86f, CurrentZoom = 1.62f;
    const float LastDayZoom = 1.26f;

    /// <param name="day">Day of the feast, counted from 0.</param>
    /// <param name="wins">Number of the day's games that the player has won.</param>
    /// <param name="isOpen">Whether the day has begun.</param>
    /// <param name="isCurrent">Whether the day has begun and contains the player's next game.</param>
    public DayStop(SpecialWeekArt art, int day, int wins, bool isOpen, bool isCurrent) : base($"day {day + 1}")
    {
        var isDone = wins == SpecialWeekMasterData.GamesPerLevel;
        var isLast = day == SpecialWeekChest.All.Count - 1;
        Zoom = DefaultZoom = isDone ? DoneZoom : isCurrent ? CurrentZoom : isLast ? LastDayZoom : 1;
        var chestPicture = art.GetChestPicture(isDone ? "open" : isOpen ? "" : isLast ? "last" : "locked");
        var style = isDone ? Outline("#1F5B4A") : isCurrent ? Outline("#94500C") : Look.Text with { Weight = FontWeight.ExtraBold, Top = art.Ink };
        Children =
        [
            CreateImage(art.Mound, -112, -50, 240, 104),
            Chest = CreateImage(chestPicture, -76, -136, 152, 133),
            CreateImage(isDone ? "holiday/plate-done" : isCurrent ? "holiday/plate-today" : art.LockedPlate, -112, -14, 214, 90),
            .. Marks = [.. Enumerable.Range(0, SpecialWeekMasterData.GamesPerLevel)
                .Select(game => CreateImage(art.GetMarkPicture(game, wins, isCurrent), -36 + 36 * game, 5, 44, 44))],
            new Label($"{day + 1}", style with { Size = day < 9 ? 36 : 31 })
            {
                Anchor = Anchor.TopLeft, Position = new(-72, 27), Size = new(70, 50),
            },
        ];
        if (isDone) Add(CreateImage("icons/check", 27, -55, 62, 62));
        Add(new Control("look") { Anchor = Anchor.TopLeft, Position = new(-5, -30), Size = new(214, 212), OnClick = () => Tapped?.Invoke() });
    }

    public event Action? Tapped;

    public float DefaultZoom { get; }

    /// <summary>The area of the chest and its plate on the map, after all animations.</summary>
    public Rect MapArea => new(Position + new Vector2(-112, -136) * DefaultZoom, new Vector2(214, 212) * DefaultZoom);

    public Image Chest { get; }
    public Image[] Marks { get; }

    static TextStyle Outline(Color stroke) => Look.OutlinedText with { Stroke = stroke };

    static Image CreateImage(string picture, float x, float y, float width, float height) =>
        new(picture) { Anchor = Anchor.TopLeft, Position = new Vector2(x, y) + new Vector2(width, height) / 2, Size = new(width, height) };
}
