using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DesktopEntryTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    string EntryPath => Path.Combine(folder.Path, "applications", "trillium.desktop");

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Desktop_entry_starts_the_game_and_its_shortcuts()
    {
        DesktopEntry.Write(folder.Path, "/games/my $5 \"best\" 100%/Trillium");
        var lines = File.ReadAllLines(EntryPath);
        const string command = """
            env "/games/my \\$5 \\"best\\" 100%%/Trillium"
            """;
        Assert.Equal([$"Exec={command}", $"Exec={command} report", $"Exec={command} pass"],
            lines.Where(line => line.StartsWith("Exec=", StringComparison.Ordinal)));
        Assert.Contains("Actions=report;pass;", lines);
        var icon = lines.Single(line => line.StartsWith("Icon=", StringComparison.Ordinal))[5..];
        Assert.True(File.Exists(icon));
        // In the game's own folder, which players copy to a new computer, the icon would keep the entry from being created there.
        Assert.NotEqual(Path.Combine(folder.Path, "Trillium"), Path.GetDirectoryName(icon));
    }

    [Fact]
    public void Desktop_entry_is_updated_when_the_game_moves_but_not_created_again_once_deleted()
    {
        DesktopEntry.Write(folder.Path, "/games/Trillium");
        File.AppendAllText(EntryPath, "Exec=env \"/games/Trillium\" --cloud \"http://friends:5200\" pass\nKeywords=mine\n");
        DesktopEntry.Write(folder.Path, "/games/Trillium", isCloudChosen: true);
        Assert.Equal(["Exec=env \"/games/Trillium\" pass", "Keywords=mine"], File.ReadLines(EntryPath).TakeLast(2));
        DesktopEntry.Write(folder.Path, "/games/2/Trillium");
        Assert.Contains("TryExec=/games/2/Trillium", File.ReadAllLines(EntryPath));

        File.Delete(EntryPath);
        DesktopEntry.Write(folder.Path, "/games/3/Trillium");
        Assert.False(File.Exists(EntryPath));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false, "--data", "/tmp/try")]
    [InlineData(false, "--player", "Ann")]
    [InlineData(false, "--developer")]
    [InlineData(false, "--day", "2026-12-24")]
    public void Start_is_normal_only_without_options_for_tests_or_other_players(bool isNormalStart, params string[] arguments) =>
        Assert.Equal(isNormalStart, StartOptions.Parse(arguments)!.IsNormalStart);
}
