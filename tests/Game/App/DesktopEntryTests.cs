using Trillium.Engine;

namespace Trillium.Tests;

public sealed class DesktopEntryTests : IDisposable
{
    readonly TemporaryFolder folder = new();

    string Entry => Path.Combine(folder.Path, "applications", "trillium.desktop");

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Desktop_entry_starts_the_game_and_its_shortcuts()
    {
        DesktopEntry.Write(folder.Path, "/games/my $5 \"best\" 100%/Trillium");
        var lines = File.ReadAllLines(Entry);
        const string program = """
            env "/games/my \\$5 \\"best\\" 100%%/Trillium"
            """;
        Assert.Equal([$"Exec={program}", $"Exec={program} report", $"Exec={program} pass"],
            lines.Where(line => line.StartsWith("Exec=", StringComparison.Ordinal)));
        Assert.Contains("Actions=report;pass;", lines);
        var icon = lines.Single(line => line.StartsWith("Icon=", StringComparison.Ordinal))[5..];
        Assert.True(File.Exists(icon));
    }

    [Fact]
    public void Desktop_entry_is_updated_when_the_game_moves_but_not_created_again_once_deleted()
    {
        DesktopEntry.Write(folder.Path, "/games/Trillium");
        File.AppendAllText(Entry, "Keywords=mine\n");
        DesktopEntry.Write(folder.Path, "/games/Trillium");
        Assert.Contains("Keywords=mine", File.ReadAllLines(Entry));
        DesktopEntry.Write(folder.Path, "/games/2/Trillium");
        Assert.Contains("TryExec=/games/2/Trillium", File.ReadAllLines(Entry));

        File.Delete(Entry);
        DesktopEntry.Write(folder.Path, "/games/3/Trillium");
        Assert.False(File.Exists(Entry));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false, "--data", "/tmp/try")]
    [InlineData(false, "--player", "Ann")]
    [InlineData(false, "--developer")]
    [InlineData(false, "--day", "2026-12-24")]
    public void Desktop_entry_is_only_written_by_a_start_without_test_options(bool isExpected, params string[] arguments) =>
        Assert.Equal(isExpected, StartOptions.Parse(arguments)!.IsNormalStart);
}
