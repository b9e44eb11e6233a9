using System.Globalization;
using System.Text;

namespace Trillium.Engine;

/// <summary>Where a player's files are kept. Each player of the machine has a folder of their own; <see cref="Shared"/> is common to all.</summary>
public sealed class DataFolder
{
    readonly SafeFile identity, account;

    public DataFolder(string root, string game = "")
    {
        Shared = root;
        Path = System.IO.Path.Combine(root, game.Length == 0 ? "player" : "player-" + Plain(game));
        // Earlier versions kept no accents and pictures, by which some names differ.
        var earlier = System.IO.Path.Combine(root,
            "player-" + string.Concat(game.Select(letter => char.IsLetterOrDigit(letter) || letter == '-' ? letter : '_')));
        if (!Directory.Exists(Path) && Directory.Exists(earlier)) Directory.Move(earlier, Path);
        identity = new(File("device"));
        account = new(File("account"));
    }

    /// <summary>In the folder that the system keeps for this user's programs. It need not be there yet.</summary>
    public static string Usual => System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Trillium");

    public string Path { get; }
    public string Shared { get; }

    /// <summary>Made once, never empty, the same in every run as far as anything can be written.</summary>
    public string DeviceId => field ??= identity.Read(Known) ?? Make();

    /// <summary>In which the player was last; empty before that. It lies apart from the progress, so that whoever loses that finds back to what
    /// the cloud has of it.</summary>
    public string Account
    {
        get => account.Read(Encoding.UTF8.GetString) ?? "";
        set
        {
            if (value != Account) Keep(account, value);
        }
    }

    public string File(string name) => System.IO.Path.Combine(Path, name);

    static string? Known(byte[] content) => Guid.TryParseExact(Encoding.ASCII.GetString(content), "N", out var id) ? id.ToString("N") : null;

    string Make()
    {
        var id = Guid.NewGuid().ToString("N");
        Keep(identity, id);
        return id;
    }

    static void Keep(SafeFile file, string text)
    {
        try
        {
            file.Write(Encoding.UTF8.GetBytes(text));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"{System.IO.Path.GetFileName(file.Path)} cannot be kept: {error.Message}");
        }
    }

    /// <summary>A name typed at the start must not lead out of the folder.</summary>
    static string Plain(string name) => string.Concat(name.EnumerateRunes().Select(letter => Rune.IsLetterOrDigit(letter) || letter.Value == '-'
        || Rune.GetUnicodeCategory(letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.OtherSymbol
            ? $"{letter}" : "_"));
}
