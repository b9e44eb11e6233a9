using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class PageTextTests
{
    const string CloudAddress = "http://127.0.0.1:5200";

    [Theory]
    [InlineData("privacy", "stays on this computer", CloudAddress)]
    [InlineData("terms", "on this computer alone", CloudAddress)]
    [InlineData("consent", "never leave this computer", "your last level")]
    public void Texts_do_not_claim_local_storage_if_a_cloud_address_is_configured(string name, string localText, string cloudText)
    {
        using var fresh = new FreshGame();
        var text = PageText.Read(name);
        Assert.Contains(localText, text, StringComparison.Ordinal);
        Assert.DoesNotContain("cloud", text, StringComparison.Ordinal);
        fresh.Game.Register<ICloud>(new RemoteCloud(CloudAddress, new()));
        text = PageText.Read(name);
        Assert.DoesNotContain(localText, text, StringComparison.Ordinal);
        Assert.Contains(cloudText, text, StringComparison.Ordinal);
        Assert.DoesNotContain("{", text, StringComparison.Ordinal);
    }

    [Fact]
    public void Help_names_the_players_own_folder_and_the_privacy_page_that_of_all_players()
    {
        using var fresh = new FreshGame();
        var folder = fresh.Game.Get<DataFolder>();
        var help = PageText.Read("help");
        Assert.Contains($"delete the folder {folder.Path} and begin again", help, StringComparison.Ordinal);
        Assert.DoesNotContain("{", help, StringComparison.Ordinal);
        Assert.Contains($"Delete the folder {folder.SharedPath} while the game is closed", PageText.Read("privacy"), StringComparison.Ordinal);
    }
}
