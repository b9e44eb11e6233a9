using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Shows an error, and the path of the log or of the damaged file.</summary>
sealed class FailureCard : Card
{
    FailureCard(string text, string filePath, PushButton button)
    {
        (button.Y, Y, Size) = (412, 960, new(820, 584));
        Children =
        [
            new Label(text, Look.Text with { LineHeight = 1.4f }) { Y = 130 },
            new Label(BreakPath(filePath), Look.Text with { Size = 32 }) { Y = 236, Width = 720, ShrinksToFit = true, IsPlainText = true },
            button,
        ];
    }

    /// <summary>Inserts a line break near the middle of a path.</summary>
    static string BreakPath(string path)
    {
        var breakIndex = Enumerable.Range(1, path.Length).Where(breakIndex => path[breakIndex - 1] is '/' or '\\').DefaultIfEmpty(path.Length)
            .MinBy(breakIndex => Math.Abs(path.Length - 2 * breakIndex));
        return path.Insert(breakIndex, "\n");
    }

    /// <summary>Creates the card for an error while the game starts.</summary>
    public static FailureCard ForStartupError(Action onRetry) =>
        new("Something went wrong.<br>The log has the details:", Log.File?.Path ?? "", new("TRY AGAIN", Look.Honey) { OnClick = onRetry });

    /// <summary>Creates the card for progress that cannot be read.</summary>
    public static FailureCard ForLostProgress(string filePath, Action onContinue) =>
        new("Your progress cannot be read.<br>The damaged file is kept here:", filePath, new("START OVER", Look.Honey) { OnClick = onContinue });
}
