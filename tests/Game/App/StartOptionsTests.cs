namespace Trillium.Tests;

public sealed class StartOptionsTests
{
    [Theory]
    [InlineData("")]
    [InlineData("preview", "--day", "2026-12-24")]
    [InlineData("Ann", "--day", "2026-12-24", "--player", "Ann")]
    [InlineData("", "--player", "", "--day", "2026-12-24")]
    public void Another_date_has_separate_progress_unless_a_player_is_named(string expectedPlayer, params string[] arguments) =>
        Assert.Equal(expectedPlayer, StartOptions.Parse(arguments)!.Player);
}
