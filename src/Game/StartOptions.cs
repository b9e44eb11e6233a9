using System.Globalization;

namespace Trillium;

/// <summary>Command-line options of the game.</summary>
public sealed record StartOptions
{
    /// <summary>Examples of server addresses, for messages.</summary>
    public const string CloudExamples = "https://example.com, 192.0.2.2:5200 or [2001:db8::2]:5200";

    /// <summary>Name of the player, or empty. Each name has its own progress.</summary>
    public string Player { get; init; } = "";

    /// <summary>Name under which the progress is stored. Another date would end running events, so it has separate progress, except for developers who
    /// name a player.</summary>
    public string ProgressName => Day is null || (IsDeveloper && Player.Length > 0) ? Player : $"preview {Player}".TrimEnd();

    public string DataFolder { get => field ??= Engine.DataFolder.DefaultRoot; init; }
    public bool IsDeveloper { get; init; }
    /// <summary>Date to use instead of today, for example to see a season.</summary>
    public DateTime? Day { get; init; }

    /// <summary>URL of the cloud server to use from now on. Empty for none, null for the same as before.</summary>
    public string? Cloud { get; init; }

    /// <summary>Action to start with, see <see cref="Shortcuts"/>.</summary>
    public string Shortcut { get; init; } = "";

    /// <summary>Whether the player, the data folder and the date are the default ones, without developer mode.</summary>
    public bool IsNormalStart => DataFolder == Engine.DataFolder.DefaultRoot && Player.Length == 0 && !IsDeveloper && Day is null;

    /// <summary>Returns the URL of a cloud server, or null if the address is invalid. Adds http:// to a host with a port, except 443. Without a port,
    /// any word would be a host, such as the next option.</summary>
    public static string? GetCloudUrl(string? address) =>
        IsHttpUrl(address) ? address
        : Uri.TryCreate($"https://{address}", UriKind.Absolute, out var url) && !url.IsDefaultPort ? $"http://{address}" : null;

    /// <summary>Parses the arguments. If one is invalid, passes the reason to <paramref name="onError"/> and returns null.</summary>
    public static StartOptions? Parse(string[] args, Action<string>? onError = null)
    {
        var options = new StartOptions();
        for (var i = 0; i < args.Length; i++)
        {
            var next = i + 1 < args.Length ? args[i + 1] : null;
            // Mail programs and phones replace the hyphens of a command by a dash, which looks the same to the player who copies it.
            var option = args[i] is ['–' or '—', .. var name] ? $"--{name}" : args[i];
            switch (option)
            {
                case "--player" when next is not null: options = options with { Player = next }; i++; break;
                case "--data" when next is { Length: > 0 }: options = options with { DataFolder = Path.GetFullPath(next) }; i++; break;
                case "--day" when DateTime.TryParse(next, CultureInfo.InvariantCulture, out var day):
                    options = options with { Day = day };
                    i++;
                    break;
                case "--cloud" when next is "none": options = options with { Cloud = "" }; i++; break;
                case "--cloud" when GetCloudUrl(next) is { } url: options = options with { Cloud = url }; i++; break;
                case "--developer": options = options with { IsDeveloper = true }; break;
                case var word when Shortcuts.IsKnown(word): options = options with { Shortcut = word }; break;
                default:
                    onError?.Invoke(option == "--cloud" ? $"--cloud needs an address such as {CloudExamples}"
                        : $"unknown option, or a missing or invalid value: {option} {next}".TrimEnd());
                    return null;
            }
        }
        return options;
    }

    static bool IsHttpUrl(string? text) =>
        Uri.TryCreate(text, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttp || address.Scheme == Uri.UriSchemeHttps);
}
