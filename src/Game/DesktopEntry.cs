using Trillium.Engine;

namespace Trillium;

/// <summary>Puts the game among the programs of the player's desktop, with its picture and its <see cref="Shortcuts"/>: once. Whoever deletes it
/// there does not find it again.</summary>
static class DesktopEntry
{
    const string Name = "trillium.desktop", Icon = "icon.svg";

    /// <param name="data">The folder in which the desktop looks for what belongs to this player: programs in it, and the game's own folder.</param>
    public static void Write(string data, string program)
    {
        var (entry, icon) = (Path.Combine(data, "applications", Name), Path.Combine(data, "Trillium", Icon));
        // The picture is written last, and so tells that all was done.
        if (File.Exists(icon) || program.Any(char.IsControl)) return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(entry)!);
            if (!File.Exists(entry)) File.WriteAllText(entry, Compose(program, icon));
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
        Exec={Quote(program)}
        TryExec={Escape(program)}
        Icon={Escape(icon)}
        Categories=Game;LogicGame;
        StartupWMClass=Trillium
        Actions={string.Concat(Shortcuts.Labels.Select(each => each.Word + ";"))}

        {string.Join("\n\n", Shortcuts.Labels.Select(each => $"[Desktop Action {each.Word}]\nName={each.Label}\nExec={Quote(program)} {each.Word}"))}

        """;

    /// <summary>As one word of a command. Of a path no letter may mean anything there.</summary>
    static string Quote(string path)
    {
        foreach (var letter in (string[])["\\", "\"", "`", "$"]) path = path.Replace(letter, "\\" + letter);
        return Escape($"\"{path.Replace("%", "%%")}\"");
    }

    static string Escape(string value) => value.Replace("\\", "\\\\");
}
