using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class LevelDuringVideoTests
{
    [Fact]
    public void Level_is_paused_during_a_video_and_its_combo_for_a_few_seconds_more()
    {
        using var fresh = new FreshGame();
        var (game, input) = (fresh.Game, fresh.Input);
        FirebaseRemoteConfigMgr.Fetch();
        GameData.SetLevel(9);
        StateManager.I.ShowFirst("Game", callsOnEnter: true);
        Gameplay.I.PlayGame("play_home", 0);
        Assert.True(input.WaitUntil(() => GameController.I.Level is { IsBusy: false } && AdsManager.I.IsRewardAvailable()));
        var level = GameController.I.Level!;
        var combo = GameController.I.Page.Combo;
        for (var i = 0; i < 2; i++)
        {
            level.SubmitElements([.. level.GetTilesHint()!]);
            input.Wait(1);
        }
        level.SubmitElements([.. level.GetTilesHint()!]);
        input.Wait(0.1f);

        var isRewarded = false;
        AdsManager.I.ShowRewardVideo(wasWatched => isRewarded = wasWatched, "test");
        input.Wait();
        var pausedState = DescribeState();
        Assert.True(game.Tweens.IsActive(level.Dock.Tiles[^1].Tile));
        input.Wait(Film.Length);
        Assert.Equal(pausedState, DescribeState());
        Assert.True(Sounds.I.Mixer.Paused);

        Assert.True(input.WaitUntil(() => isRewarded));
        Assert.False(Sounds.I.Mixer.Paused);
        input.Wait(1);
        Assert.Equal(4, combo.ComboMultiplier);
        input.Wait(8);
        Assert.Equal(4, combo.ComboMultiplier);
        input.Wait(2);
        Assert.Equal(1, combo.ComboMultiplier);

        string DescribeState() => $"{game.Clock.Game} {combo.ComboMultiplier} {combo.Find<ProgressBar>()!.Progress} "
            + string.Join(' ', level.Board.Tiles.Concat(level.Dock.Tiles.Select(docked => docked.Tile)).Select(tile => tile.Position));
    }
}
