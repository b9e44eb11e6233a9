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
    }

    [Fact]
    public void Desktop_entry_is_updated_when_the_game_moves_but_not_created_again_once_deleted()
    {
        DesktopEntry.Write(folder.Path, "/games/Trillium");
        File.AppendAllText(EntryPath, "Keywords=mine\n");
        DesktopEntry.Write(folder.Path, "/games/Trillium");
        Assert.Contains("Keywords=mine", File.ReadAllLines(EntryPath));
        DesktopEntry.Write(folder.Path, "/games/2/Trillium");
        Assert.Contains("TryExec=/games/2/Trillium", File.ReadAllLines(EntryPath));

        File.Delete(EntryPath);
        DesktopEntry.Write(folder.Path, "/games/3/Trillium");
        Assert.False(File.Exists(EntryPath));
    }

    [Fact]
    public void Desktop_entry_uses_the_cloud_of_the_last_start_but_keeps_an_edited_command()
    {
        string[] Write(string? cloud)
        {
            DesktopEntry.Write(folder.Path, "/games/Trillium", cloud);
            return [.. File.ReadLines(EntryPath).Where(line => line.StartsWith("Exec=", StringComparison.Ordinal))];
        }
        const string command = "Exec=env \"/games/Trillium\"", cloudCommand = command + " --cloud \"http://friends:5200\"";
        Write(null);
        Assert.Equal([cloudCommand, cloudCommand + " report", cloudCommand + " pass"], Write("http://friends:5200"));
        Assert.Equal([command, command + " report", command + " pass"], Write(null));
        File.WriteAllText(EntryPath, File.ReadAllText(EntryPath).Replace(command + "\n", command + " --player Ann\n", StringComparison.Ordinal));
        Assert.Equal([command + " --player Ann", cloudCommand + " report", cloudCommand + " pass"], Write("http://friends:5200"));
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
