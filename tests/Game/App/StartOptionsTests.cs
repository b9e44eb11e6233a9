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

    [Theory]
    [InlineData("--cloud")]
    [InlineData("–cloud")]
    [InlineData("—cloud")]
    public void Copied_command_works_although_a_mail_program_has_replaced_its_hyphens(string option) =>
        Assert.Equal("http://192.0.2.2:5200", StartOptions.Parse([option, "http://192.0.2.2:5200"])!.Cloud);

    /// <summary>An IPv6 address needs brackets, which are easily forgotten.</summary>
    [Fact]
    public void Invalid_server_address_is_answered_with_valid_examples()
    {
        var error = "";
        Assert.Null(StartOptions.Parse(["--cloud", "http://2001:db8::2:5200"], message => error = message));
        Assert.Contains("[2001:db8::2]:5200", error);
        Assert.All(StartOptions.CloudExamples.Split([", ", " or "], default), example => Assert.NotNull(StartOptions.GetCloudUrl(example)));
    }
}
