using System.Text.RegularExpressions;
using Trillium.Engine;

namespace Trillium;

/// <summary>Adds the game to the application menu of a Linux desktop. If the user deletes the entry, it is not created again.</summary>
static class DesktopEntry
{
    const string EntryFile = "trillium.desktop", IconFile = "trillium.svg";

    /// <param name="dataFolder">The user's general data folder, which contains "applications" and "icons".</param>
    /// <param name="isCloudChosen">Whether the player has chosen a server or none with this start.</param>
    public static void Write(string dataFolder, string program, bool isCloudChosen = false)
    {
        // The icon is not in the game's own folder, which players copy to new computers: there, the entry does not exist yet.
        var (entryPath, iconPath) = (Path.Combine(dataFolder, "applications", EntryFile), Path.Combine(dataFolder, "icons", IconFile));
        if (program.Any(char.IsControl)) return;
        try
        {
            // The icon is written last. If only the icon exists, the user has deleted the entry.
            var isFirstRun = !File.Exists(iconPath);
            if (File.Exists(entryPath) ? !File.ReadLines(entryPath).Contains(GetTryExecLine(program)) : isFirstRun)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(entryPath)!);
                File.WriteAllText(entryPath, Compose(program, iconPath));
            }
            else if (isCloudChosen && File.Exists(entryPath))
            {
                // Earlier versions wrote the server into the commands, which would undo this choice.
                const string cloudOption = "(?<=^Exec=env \"[^\"]*\") --cloud \"[^\"]*\"";
                File.WriteAllText(entryPath, Regex.Replace(File.ReadAllText(entryPath), cloudOption, "", RegexOptions.Multiline));
            }
            if (!isFirstRun) return;
            Directory.CreateDirectory(Path.GetDirectoryName(iconPath)!);
            File.Copy(Path.Combine(Content.Folder, "art", "icon.svg"), iconPath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"Cannot add the game to the application menu: {error.Message}");
        }
    }

    static string Compose(string program, string iconPath) => $"""
        [Desktop Entry]
        Type=Application
        Name=Trillium
        Comment=Match three tiles and make the garden bloom
        Exec={GetCommand(program)}
        {GetTryExecLine(program)}
        Icon={Escape(iconPath)}
        Categories=Game;LogicGame;
        StartupWMClass=Trillium
        Actions={string.Concat(Shortcuts.Labels.Select(each => each.Argument + ";"))}

        {string.Join("\n\n", Shortcuts.Labels.Select(each =>
            $"[Desktop Action {each.Argument}]\nName={each.Label}\nExec={GetCommand(program)} {each.Argument}"))}

        """;

    /// <summary>Returns the line that hides the entry if the program no longer exists.</summary>
    static string GetTryExecLine(string program) => $"TryExec={Escape(program)}";

    /// <summary>Returns the command that starts the program. It begins with "env", because some desktops do not unescape %% in the first
    /// word.</summary>
    static string GetCommand(string program) => $"env {Quote(program)}";

    /// <summary>Quotes a path as one argument, and escapes all characters with a special meaning.</summary>
    static string Quote(string path)
    {
        foreach (var character in (string[])["\\", "\"", "`", "$"]) path = path.Replace(character, "\\" + character);
        return Escape($"\"{path.Replace("%", "%%")}\"");
    }

    static string Escape(string value) => value.Replace("\\", "\\\\");
}
