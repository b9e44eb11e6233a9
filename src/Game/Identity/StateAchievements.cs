using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Identity;

/// <summary>Shows all achievements with the player's progress.</summary>
public sealed class StateAchievements : PopUp
{
    public const string Id = "Achievements";

    public StateAchievements() => Children =
    [
        Panel = new Panel("Awards", Look.Honey)
        {
            Y = 920, Size = new(960, 1590), OnClose = Close,
            Children =
            [
                new Label($"Level {NumberLabel.GroupThousands(LocalGamesService.Score)}  ·  {WinStreakText}", Look.Text with { Size = 42 }) { Y = 268 },
                new Grid
                {
                    Y = 318, Pivot = new(0.5f, 0), Columns = 2, CellSize = new(400, 210), Gap = new(20, 16),
                    Children = [.. Achievement.ForWins.Zip(Achievement.ForStreaks).SelectMany(pair => new[]
                    {
                        CreateCell(pair.First, pair.First.Progress, $"Win {pair.First.Goal} levels"),
                        CreateCell(pair.Second, Math.Max(pair.Second.Progress, PlayServicesController.WinStreak), $"Win {pair.Second.Goal} in a row"),
                    })],
                },
            ],
        },
    ];

    static string WinStreakText =>
        PlayServicesController.WinStreak switch { 1 => "1 win in a row", var wins => $"{NumberLabel.GroupThousands(wins)} wins in a row" };

    static Cell CreateCell(Achievement achievement, int progress, string task)
    {
        var icon = new Icon(achievement.Picture);
        if (!achievement.IsReached) icon.Picture = icon.Picture.Grey;
        Box statusView = achievement.IsReached
            ? new Image("icons/check") { Size = new(58, 58) }
            : new ProgressBar { Size = new(330, 44), Progress = progress / (float)achievement.Goal, Text = $"{progress}/{achievement.Goal}" };
        // A reached achievement has no progress bar: its text is centred, and a tick covers part of the picture.
        var offsetY = achievement.IsReached ? 20 : 0;
        statusView.Position = achievement.IsReached ? new(-96, 134) : new(0, 168);
        return new(achievement.IsReached ? CellKind.Highlighted : CellKind.Default)
        {
            Size = new(400, 210),
            Children =
            [
                new Box { Position = new(-138, 78 + offsetY), Size = new(96, 96), Children = [icon] },
                new Label(achievement.Title, Look.Text with { Size = 32 })
                {
                    Position = new(44, 58 + offsetY), Size = new(236, 44), ShrinksToFit = true,
                },
                new Label(task, Look.Text with { Size = 27 }) { Position = new(44, 102 + offsetY), Size = new(236, 40), ShrinksToFit = true },
                statusView,
            ],
        };
    }
}
