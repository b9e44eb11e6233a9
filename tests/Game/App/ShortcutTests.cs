using Trillium.App;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class ShortcutTests
{
    [Fact]
    public void A_word_at_the_start_leads_to_the_help()
    {
        using var fresh = new FreshGame();
        Shortcuts.Open(StartOptions.Read(["--player", "Ann"])!.Shortcut);
        Assert.Null(fresh.Game.Find<TextPage>());
        Shortcuts.Open(StartOptions.Read(["Report", "--player", "Ann"])!.Shortcut);
        Assert.Equal("Help", fresh.Game.Find<TextPage>()?.Name);
        Assert.Null(StartOptions.Read(["dance"]));
    }
}
