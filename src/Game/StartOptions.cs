using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Trillium;

/// <summary>What can be said at the start.</summary>
public sealed record StartOptions
{
    /// <summary>Each name has progress of its own.</summary>
    public string Player { get; init; } = "";
    public string DataFolder { get => field ??= Engine.DataFolder.Usual; init; }
    public bool IsDeveloper { get; init; }
    /// <summary>Plays as if today were this day: for a look at the seasons.</summary>
    public DateTime? Day { get; init; }

    /// <summary>Where the players of other machines are, as their server prints it. Null where the settings tell, or nobody.</summary>
    public string? Cloud { get; init; }

    /// <summary>What the player wants to do first, as <see cref="Shortcuts"/> knows it.</summary>
    public string Shortcut { get; init; } = "";

    /// <summary>Started as most players start it, not to try something out.</summary>
    public bool IsUsual => DataFolder == Engine.DataFolder.Usual && Player.Length == 0 && !IsDeveloper && Day is null;

    public static bool IsAddress([NotNullWhen(true)] string? text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps);

    /// <summary>Null, and a line that tells how it is done, when something is not understood.</summary>
    public static StartOptions? Read(string[] words)
    {
        var options = new StartOptions();
        for (var i = 0; i < words.Length; i++)
        {
            var next = i + 1 < words.Length ? words[i + 1] : null;
            switch (words[i])
            {
                case "--player" when next is not null: options = options with { Player = next }; i++; break;
                case "--data" when next is { Length: > 0 }: options = options with { DataFolder = Path.GetFullPath(next) }; i++; break;
                case "--day" when DateTime.TryParse(next, CultureInfo.InvariantCulture, out var day):
                    options = options with { Day = day };
                    i++;
                    break;
                case "--cloud" when IsAddress(next): options = options with { Cloud = next }; i++; break;
                case "--developer": options = options with { IsDeveloper = true }; break;
                case var word when Shortcuts.Know(word): options = options with { Shortcut = word }; break;
                default:
                    Console.Error.WriteLine(
                        "usage: ./play [report | pass] [--player NAME] [--data FOLDER] [--day YYYY-MM-DD] [--cloud ADDRESS] [--developer]");
                    return null;
            }
        }
        return options;
    }
}
