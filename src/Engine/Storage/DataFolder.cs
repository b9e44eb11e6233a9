using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Trillium.Engine;

/// <summary>The folder with a player's files, inside the folder that several players share (<see cref="SharedPath"/>).</summary>
public sealed class DataFolder
{
    /// <summary>Limit of most file systems on Linux.</summary>
    const int MaxFolderNameBytes = 255;

    readonly SafeFile deviceFile, accountFile, cloudFile;

    public DataFolder(string root, string playerName = "")
    {
        SharedPath = root;
        Path = playerName.Length == 0 ? System.IO.Path.Combine(root, "player") : FindFolder(root, playerName);
        deviceFile = new(GetPath("device"));
        accountFile = new(GetPath("account"));
        cloudFile = new(GetPath("cloud"));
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

    /// <summary>URL of the cloud server that the player has chosen. Empty for none, null if the player has never chosen.</summary>
    public string? CloudAddress
    {
        get => cloudFile.Read(Encoding.UTF8.GetString);
        set
        {
            if (value != CloudAddress) TryWrite(cloudFile, value ?? "");
        }
    }

    public string GetPath(string name) => System.IO.Path.Combine(Path, name);

    /// <summary>Returns the folder of a player with a name. Similar names lead to the same one, so a file in it contains its owner's exact name. A
    /// folder without such a file, or renamed by the user, belongs to the first player who finds it.</summary>
    static string FindFolder(string root, string playerName)
    {
        var paths = Array.ConvertAll(GetFolderNames(playerName), name => System.IO.Path.Combine(root, name));
        var (path, uniquePath, legacyPath) = (paths[0], paths[1], paths[2]);
        // If a folder with a long name exists, this system allows it.
        var isTooLong = Encoding.UTF8.GetByteCount(System.IO.Path.GetFileName(path)) > MaxFolderNameBytes && !Directory.Exists(path);
        if (isTooLong || Directory.Exists(uniquePath) || !IsAvailable(path)) path = uniquePath;
        if (!Directory.Exists(path) && Directory.Exists(legacyPath) && IsAvailable(legacyPath)) Directory.Move(legacyPath, path);
        if (ReadOwner(path) != playerName) TryWrite(GetOwnerFile(path), playerName);
        return path;

        bool IsAvailable(string folder) => ReadOwner(folder) is not { Length: > 0 } owner || owner == playerName
            || !GetFolderNames(owner).Contains(GetNameOnDisk(folder));
        // On Windows, capitals can differ from those in the path.
        static string GetNameOnDisk(string folder) =>
            new DirectoryInfo(System.IO.Path.GetDirectoryName(folder)!).EnumerateDirectories(System.IO.Path.GetFileName(folder)).Single().Name;
        static string? ReadOwner(string folder) => GetOwnerFile(folder).Read(Encoding.UTF8.GetString);
        static SafeFile GetOwnerFile(string folder) => new(System.IO.Path.Combine(folder, "name"));
    }

    /// <summary>Returns the name of a player's folder, one that no other player's name leads to, and the name in earlier versions, which also replaced
    /// emoji and combining marks with "_".</summary>
    static string[] GetFolderNames(string playerName)
    {
        var hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(playerName)))[..8];
        return
        [
            "player-" + ToFileName(playerName),
            $"player-{ToFileName(string.Concat(playerName.EnumerateRunes().Take(40)))}-{hash}",
            "player-" + string.Concat(playerName.Select(character => char.IsLetterOrDigit(character) || character == '-' ? character : '_')),
        ];
    }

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
