using Trillium.App;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class SaveErrorNoticeTests
{
    [Fact]
    public void Notice_is_shown_while_the_progress_cannot_be_saved()
    {
        using var folder = new TemporaryFolder();
        using var quiet = Log.Capture(_ => { });
        var game = new Game();
        game.Register(new Storage(new(folder.GetPath("preferences"))));
        var notice = game.Persistent.Add(new SaveErrorNotice());
        var input = new InputSimulator(game);
        var blocked = Directory.CreateDirectory(folder.GetPath("preferences.new"));
        GameData.SetLevel(5);
        Assert.True(Eventually(() => notice.Visible));
        blocked.Delete();
        Assert.True(Eventually(() => !notice.Visible));
        Assert.True(File.Exists(folder.GetPath("preferences")));

        bool Eventually(Func<bool> condition) => SpinWait.SpinUntil(() =>
        {
            input.Wait(0.5f);
            return condition();
        }, 60_000);
    }
}
