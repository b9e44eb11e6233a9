namespace Trillium.Tests;

public sealed class StartOptionsTests
{
    [Theory]
    [InlineData("")]
    [InlineData("Ann", "--player", "Ann")]
    [InlineData("preview", "--day", "2026-12-24")]
    [InlineData("preview Ann", "--day", "2026-12-24", "--player", "Ann")]
    [InlineData("preview", "--day", "2026-12-24", "--developer")]
    [InlineData("Ann", "--day", "2026-12-24", "--player", "Ann", "--developer")]
    public void Another_date_has_separate_progress_unless_a_developer_names_a_player(string expectedName, params string[] arguments) =>
        Assert.Equal(expectedName, StartOptions.Parse(arguments)!.ProgressName);
}
