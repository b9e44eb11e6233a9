using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Tells what has gone wrong, and in which file more can be found.</summary>
sealed class FailureCard : Card
{
    FailureCard(string text, string file, PushButton next)
    {
        (next.Y, Y, Size) = (412, 960, new(820, 584));
        Children =
        [
            new Label(text, Look.Text with { LineHeight = 1.4f }) { Y = 130 },
            new Label(InTwoLines(file), Look.Text with { Size = 32 }) { Y = 236, Width = 720, Shrinks = true, IsPlain = true },
            next,
        ];
    }

    /// <summary>Breaks a path at the separator closest to its middle.</summary>
    static string InTwoLines(string path)
    {
        var end = Enumerable.Range(1, path.Length).Where(end => path[end - 1] is '/' or '\\').DefaultIfEmpty(path.Length)
            .MinBy(end => Math.Abs(path.Length - 2 * end));
        return path.Insert(end, "\n");
    }

    /// <summary>The game could not be built, which can be tried again.</summary>
    public static FailureCard Broken(Action again) =>
        new("Something is broken.<br>The log tells what it was.", Log.File?.Path ?? "", new("TRY AGAIN", Look.Honey) { OnClick = again });

    /// <summary>The player has to begin anew, or gets back what the cloud has.</summary>
    public static FailureCard Lost(string file, Action goOn) =>
        new("Your progress cannot be read.<br>The damaged file is kept here:", file, new("GO ON", Look.Honey) { OnClick = goOn });
}
