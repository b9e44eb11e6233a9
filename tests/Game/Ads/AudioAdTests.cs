using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class AudioAdTests
{
    [Theory]
    [InlineData("""{ "enable": true, "start_level": 12, "pacing": 120 }""", 11, true)]
    [InlineData("""{ "enable": true, "start_level": 13, "pacing": 120 }""", 11, false)]
    [InlineData("""{ "enable": true }""", 8, false)]
    [InlineData("""{ "enable": "perhaps" }""", 11, false)]
    [InlineData("", 11, false)]
    public void A_bird_sings_from_the_second_level_of_a_run_on_where_the_settings_want_it(string settings, int level, bool isExpected)
    {
        using var quiet = Log.Listen(_ => { });
        using var fresh = new FreshGame();
        var (game, hand) = (fresh.Game, fresh.Hand);
        game.Register<IRemoteConfiguration>(new Settings { ["AudioAdSettings"] = settings });
        GameData.SetLevel(level);
        StateManager.I.Begin("Game", enters: true);
        var songs = game.Get<IAudioAds>();
        for (var start = 0; start < 2; start++)
        {
            Assert.False(songs.IsPlaying);
            MergeGameAdapter.I.PlayGame("play_next", 0);
            hand.Wait(5.5f);
        }
        Assert.Equal(isExpected, songs.IsPlaying);

        MergeGameAdapter.I.OnFailedLevel();
        Assert.True(hand.WaitUntil(() => !songs.IsPlaying, 3));
    }
}
