using Trillium.App;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class SaveErrorNoticeTests
{
    [Fact]
    public void Notice_is_shown_while_the_progress_cannot_be_saved()
    {
        using var folder = new TemporaryFolder();
        using var mutedLog = Log.Capture(_ => { });
        var game = new Game();
        game.Register(new Storage(new(folder.GetPath("preferences"))));
        var notice = game.Persistent.Add(new SaveErrorNotice());
        var input = new InputSimulator(game);
        var blockingFolder = Directory.CreateDirectory(folder.GetPath("preferences.new"));
        GameData.SetLevel(5);
        Assert.True(WaitUntil(() => notice.Visible));
        blockingFolder.Delete();
        Assert.True(WaitUntil(() => !notice.Visible));
        Assert.True(File.Exists(folder.GetPath("preferences")));

        bool WaitUntil(Func<bool> condition) => SpinWait.SpinUntil(() =>
        {
            input.Wait(0.5f);
            return condition();
        }, 60_000);
    }
}
