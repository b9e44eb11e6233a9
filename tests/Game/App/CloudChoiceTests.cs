using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class CloudChoiceTests
{
    [Fact]
    public void Player_stays_on_a_server_until_choosing_another_or_none()
    {
        using var folder = new TemporaryFolder();
        string Start(params string[] arguments)
        {
            _ = new Game();
            var options = StartOptions.Parse(["--data", folder.Path, .. arguments])!;
            using var cloud = (ClientCloud)Program.OpenCloud(new(options.DataFolder, options.ProgressName), options.Cloud);
            return cloud is RemoteCloud { Address: var address } ? address : "none";
        }
        const string configured = "http://school:5200", chosen = "http://friends:5200";
        foreach (var (player, address) in new[] { ("player", configured), ("player-Ann", "") })
        {
            Directory.CreateDirectory(folder.GetPath(player));
            File.WriteAllText(folder.GetPath($"{player}/configuration.json"), $$"""{ "CloudAddress": "{{address}}" }""");
        }
        var logLines = new List<string>();
        using var logSubscription = Log.Capture(logLines.Add, LogLevel.Warning);
        Assert.Equal([configured, chosen], [Start(), Start("--cloud", chosen)]);
        Assert.Empty(logLines);
        Assert.Equal(chosen, Start());
        Assert.Contains($"start once with --cloud {configured}", Assert.Single(logLines));
        Assert.Equal("none", Start("--player", "Ann"));
        Assert.Equal(["none", "none"], [Start("--cloud", "none"), Start()]);
    }

    /// <param name="configured">Address in the player's settings.</param>
    [Theory]
    [InlineData("", "none")]
    [InlineData("http://school:5200", "http://school:5200")]
    public void Log_names_the_server_that_a_player_with_an_account_has_left(string configured, string expectedName)
    {
        using var folder = new TemporaryFolder();
        var logLines = new List<string>();
        using var logSubscription = Log.Capture(logLines.Add, LogLevel.Warning);
        _ = new Game();
        var player = new DataFolder(folder.Path, "");
        void Choose(string address) => ((ClientCloud)Program.OpenCloud(player, address)).Dispose();
        Directory.CreateDirectory(player.Path);
        File.WriteAllText(player.GetPath("configuration.json"), $$"""{ "CloudAddress": "{{configured}}" }""");
        player.Account = "ann";
        Choose("http://friends:5200");
        Choose("http://friends:5200");
        Assert.Contains($"before it was {expectedName}.", Assert.Single(logLines));
        Choose("");
        Assert.Contains("before it was http://friends:5200.", logLines[1]);
        player.Account = "";
        Choose("http://school:5200");
        Assert.Equal(2, logLines.Count);
    }

    [Theory]
    [InlineData("http://friends:5200", "server http://friends:5200")]
    [InlineData("", "without a server")]
    public void Log_names_the_server_at_each_start(string address, string expectedName)
    {
        using var folder = new TemporaryFolder();
        var logLines = new List<string>();
        using var logSubscription = Log.Capture(logLines.Add, LogLevel.Notice);
        _ = new Game();
        foreach (var choice in new[] { address, null }) ((ClientCloud)Program.OpenCloud(new(folder.Path), choice)).Dispose();
        Assert.Equal(2, logLines.Count);
        Assert.All(logLines, line => Assert.EndsWith(expectedName, line));
    }

    [Theory]
    [InlineData("192.0.2.2:5200", "http://192.0.2.2:5200")]
    [InlineData("friends.example:5200", "http://friends.example:5200")]
    [InlineData("friends.example:80", "http://friends.example:80")]
    [InlineData("friends.example:443", null)]
    [InlineData("https://friends.example", "https://friends.example")]
    [InlineData("ftp://friends.example", null)]
    [InlineData("--developer", null)]
    public void Server_address_with_a_port_needs_no_scheme(string address, string? expectedUrl) =>
        Assert.Equal(expectedUrl, StartOptions.Parse(["--cloud", address])?.Cloud);
}
