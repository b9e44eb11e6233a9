using Trillium.App;
using Trillium.Board;
using Trillium.Engine;

namespace Trillium.Tests.Board;

public sealed class LessonTests : IDisposable
{
    readonly DirectoryInfo data = Directory.CreateTempSubdirectory("trillium-lessons-");
    readonly Player player = new() { Random = new(4), Time = new HandClock() };
    readonly Hand hand;

    public LessonTests()
    {
        hand = new(player);
        Program.Furnish(player, new StartOptions { DataFolder = data.FullName });
    }

    public void Dispose()
    {
        player.Pause(true);
        data.Delete(recursive: true);
    }

    static bool IsTeaching => LevelTable.I.Lessons.IsTeaching;

    [Fact]
    public void A_new_player_who_follows_the_screen_gets_from_the_first_tap_to_the_fourth_booster()
    {
        player.Lasting.Add(new Splash(new MainScene(null, () => { })) { PlayFirstLevel = () => MergeGameAdapter.I.PlayGame("play_home", 0) });
        var newcomer = new Newcomer(player);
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
        Assert.True(hand.WaitUntil(() => IsTeaching));
        // One tap into it.
        hand.Wait(1);
        if (level == 3) hand.Tap(player.Root.Find<PointingHand>()!);
        MergeGameAdapter.I.RestartGame("", "", false, false);
        Assert.True(hand.WaitUntil(() => !IsTeaching));
        Assert.True(hand.WaitUntil(() => IsTeaching));

        new Newcomer(player).PlayUntil(() => !IsTeaching, atMost: 20);
        Assert.All(BoosterTypeExtensions.AllBoosters, booster => Assert.Equal(0, booster.GetTotal()));
        MergeGameAdapter.I.RestartGame("", "", false, false);
        hand.Wait(5);
        Assert.False(IsTeaching || LevelTable.I.Level!.IsBusy);
        Assert.NotEmpty(LevelTable.I.Level!.FreeTiles);
    }
}
