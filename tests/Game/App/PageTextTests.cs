using Trillium.App;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class PageTextTests
{
    const string Address = "http://127.0.0.1:5200";

    [Theory]
    [InlineData("privacy", "stays on this computer", Address)]
    [InlineData("terms", "on this computer alone", Address)]
    [InlineData("consent", "never leave this computer", "your last level")]
    public void With_an_address_no_text_says_that_all_stays_here(string name, string untrue, string told)
    {
        using var fresh = new FreshGame();
        var text = PageText.Read(name);
        Assert.Contains(untrue, text, StringComparison.Ordinal);
        Assert.DoesNotContain("cloud", text, StringComparison.Ordinal);
        fresh.Game.Register<ICloud>(new RemoteCloud(Address, new()));
        text = PageText.Read(name);
        Assert.DoesNotContain(untrue, text, StringComparison.Ordinal);
        Assert.Contains(told, text, StringComparison.Ordinal);
        Assert.DoesNotContain("{", text, StringComparison.Ordinal);
    }
}
