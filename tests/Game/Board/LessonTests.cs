using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class LessonTests : IDisposable
{
    readonly FreshGame game = new(seed: 4) { Player = { Time = new HandClock() } };

    public void Dispose() => game.Dispose();

    static bool IsTeaching => GameController.I.Lessons.IsTeaching;

    [Fact]
    public void A_new_player_who_follows_the_screen_gets_from_the_first_tap_to_the_fourth_booster()
    {
        game.Player.Lasting.Add(new Splash(new MainScene(null, () => { })) { PlayFirstLevel = () => MergeGameAdapter.I.PlayGame("play_home", 0) });
        var newcomer = new Newcomer(game.Player);
        newcomer.PlayUntil(() => GameData.GetCurrentLevel() == 10, atMost: 1200);
        Assert.Equal("ACCEPT", newcomer.Pressed[0]);
        Assert.Equal(1 + 2 + 16 + 32, BoosterTypeExtensions.BoosterTutorialStatus);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(7)]
    [InlineData(9)]
    public void A_lesson_left_half_way_comes_again_and_one_that_was_given_does_not(int level)
    {
        GameData.SetLevel(level - 1);
        StateManager.I.Begin("Game", enters: true);
        foreach (var booster in BoosterTypeExtensions.AllBoosters) booster.SetTotal(0);

        MergeGameAdapter.I.PlayGame("play_home", 0);
        Assert.True(game.Hand.WaitUntil(() => IsTeaching));
        // One tap into it.
        game.Hand.Wait(1);
        if (level == 3) game.Hand.Tap(game.Player.Root.Find<PointingHand>()!);
        MergeGameAdapter.I.RestartGame("", "", false, false);
        Assert.True(game.Hand.WaitUntil(() => !IsTeaching));
        Assert.True(game.Hand.WaitUntil(() => IsTeaching));

        new Newcomer(game.Player).PlayUntil(() => !IsTeaching, atMost: 20);
        Assert.All(BoosterTypeExtensions.AllBoosters, booster => Assert.Equal(0, booster.GetTotal()));
        MergeGameAdapter.I.RestartGame("", "", false, false);
        game.Hand.Wait(5);
        Assert.False(IsTeaching || GameController.I.Level!.IsBusy);
        Assert.NotEmpty(GameController.I.Level!.FreeTiles);
    }
}
