using Trillium.Engine;

namespace Trillium;

/// <summary>Puts the game among the programs of the player's desktop, with its picture and its <see cref="Shortcuts"/>. It leads to where the game
/// was started last. Whoever deletes it there does not find it again.</summary>
static class DesktopEntry
{
    const string Name = "trillium.desktop", Icon = "icon.svg";

    /// <param name="data">The folder in which the desktop looks for what belongs to this player: programs in it, and the game's own folder.</param>
    public static void Write(string data, string program)
    {
        var (entry, icon) = (Path.Combine(data, "applications", Name), Path.Combine(data, "Trillium", Icon));
        if (program.Any(char.IsControl)) return;
        try
        {
            // The picture is written last. Where it lies alone, the entry was deleted.
            var isFirst = !File.Exists(icon);
            if (File.Exists(entry) ? !File.ReadLines(entry).Contains(Naming(program)) : isFirst)
            {
                Directory.CreateDirectory(Path.GetDirectoryName(entry)!);
                File.WriteAllText(entry, Compose(program, icon));
            }
            if (!isFirst) return;
            Directory.CreateDirectory(Path.GetDirectoryName(icon)!);
            File.Copy(Path.Combine(Content.Folder, "art", Icon), icon);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The desktop does not show the game: {error.Message}");
        }
    }

    static string Compose(string program, string icon) => $"""
        [Desktop Entry]
        Type=Application
        Name=Trillium
        Comment=Match three tiles and make the garden bloom
        Exec={Start(program)}
        {Naming(program)}
        Icon={Escape(icon)}
        Categories=Game;LogicGame;
        StartupWMClass=Trillium
        Actions={string.Concat(Shortcuts.Labels.Select(each => each.Word + ";"))}

        {string.Join("\n\n", Shortcuts.Labels.Select(each => $"[Desktop Action {each.Word}]\nName={each.Label}\nExec={Start(program)} {each.Word}"))}

        """;

    /// <summary>The line by which the desktop finds out whether the program is still there.</summary>
    static string Naming(string program) => $"TryExec={Escape(program)}";

    /// <summary>The command that starts it. A desktop looks for the first word as it stands here, and would not find one with a doubled %.</summary>
    static string Start(string program) => $"env {Quote(program)}";

    /// <summary>As one word of a command. Of a path no letter may mean anything there.</summary>
    static string Quote(string path)
    {
        foreach (var letter in (string[])["\\", "\"", "`", "$"]) path = path.Replace(letter, "\\" + letter);
        return Escape($"\"{path.Replace("%", "%%")}\"");
    }

    static string Escape(string value) => value.Replace("\\", "\\\\");
}
