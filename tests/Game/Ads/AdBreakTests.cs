using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class AdBreakTests
{
    [Theory]
    [InlineData("12", true)]
    [InlineData("13", false)]
    [InlineData(null, false)]
    public void Ad_break_interrupts_levels_only_from_the_configured_level_on(string? fromLevel, bool isAdBreakExpected)
    {
        using var fresh = new FreshGame();
        var settings = new Settings { ["TimeBetween2IntersGameplay"] = "20" };
        if (fromLevel is not null) settings["LevelStartShowAdBreak"] = fromLevel;
        fresh.Game.Register<IRemoteConfiguration>(settings);
        List<string> events = [];
        fresh.Game.Register<IAnalytics>(new RecordingAnalytics(events));
        fresh.Game.Get<LocalAdNetwork>().SimulatedViewer = () => true;
        FirebaseRemoteConfigMgr.Fetch();
        GameData.SetLevel(11);
        TutorialController.IsHiddenPictureLessonCompleted.Value = true;
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("play_home", 0);
        fresh.Input.Wait(18);
        Assert.Equal(1000, Stock.Coins.Count);
        fresh.Input.Wait(12);
        Assert.Equal(isAdBreakExpected ? 1010 : 1000, Stock.Coins.Count);
        Assert.Equal(isAdBreakExpected ? ["start_ad_break", "finish_ad_break"] : [], events.Where(name => name.Contains("ad_break")));
        Assert.True(Gameplay.I.Mode.CanPause);
    }
}
