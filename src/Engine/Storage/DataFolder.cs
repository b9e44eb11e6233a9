using System.Globalization;
using System.Text;

namespace Trillium.Engine;

/// <summary>The folder with a player's files, inside the folder that several players share (<see cref="SharedPath"/>).</summary>
public sealed class DataFolder
{
    readonly SafeFile deviceFile, accountFile;

    public DataFolder(string root, string playerName = "")
    {
        SharedPath = root;
        Path = System.IO.Path.Combine(root, playerName.Length == 0 ? "player" : "player-" + ToFileName(playerName));
        // Earlier versions also replaced emoji and combining marks with "_". Rename such a folder.
        var legacyPath = System.IO.Path.Combine(root,
            "player-" + string.Concat(playerName.Select(character => char.IsLetterOrDigit(character) || character == '-' ? character : '_')));
        if (!Directory.Exists(Path) && Directory.Exists(legacyPath)) Directory.Move(legacyPath, Path);
        deviceFile = new(GetPath("device"));
        accountFile = new(GetPath("account"));
    }

    /// <summary>A folder in the user's application data. It may not exist yet.</summary>
    public static string DefaultRoot => System.IO.Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Trillium");

    public string Path { get; }
    public string SharedPath { get; }

    /// <summary>Random id of this player on this device.</summary>
    public string DeviceId => field ??= deviceFile.Read(ParseDeviceId) ?? CreateDeviceId();

    /// <summary>The id of the account used last. Empty if there is none, or after signing out. Stored apart from the progress, so that lost progress
    /// can be restored.</summary>
    public string Account
    {
        get => accountFile.Read(Encoding.UTF8.GetString) ?? "";
        set
        {
            if (value != Account) TryWrite(accountFile, value);
        }
    }

    public string GetPath(string name) => System.IO.Path.Combine(Path, name);

    static string? ParseDeviceId(byte[] content) => Guid.TryParseExact(Encoding.ASCII.GetString(content), "N", out var id) ? id.ToString("N") : null;

    string CreateDeviceId()
    {
        var id = Guid.NewGuid().ToString("N");
        TryWrite(deviceFile, id);
        return id;
    }

    static void TryWrite(SafeFile file, string text)
    {
        try
        {
            file.Write(Encoding.UTF8.GetBytes(text));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"{System.IO.Path.GetFileName(file.Path)} cannot be written: {error.Message}");
        }
    }

    /// <summary>Replaces characters such as "/", which could lead out of the folder: the name comes from the command line.</summary>
    static string ToFileName(string name) => string.Concat(name.EnumerateRunes().Select(rune => Rune.IsLetterOrDigit(rune) || rune.Value == '-'
        || Rune.GetUnicodeCategory(rune) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.OtherSymbol
            ? $"{rune}" : "_"));
}
