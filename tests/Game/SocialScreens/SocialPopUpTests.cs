using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.SocialScreens;
using Trillium.Sync;

namespace Trillium.Tests;

public sealed class SocialPopUpTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly StateManager screens;
    readonly List<string> answers = [];

    public SocialPopUpTests()
    {
        input = new(game);
        game.Register<ICloud>(new LocalCloud());
        screens = game.Persistent.Add(new StateManager());
    }

    sealed class Question : SocialPopUp
    {
        public void ClickYes() => OnClickYes();
    }

    Question Ask(string name) => SocialPopUpManager.ShowPopUp(new Question(), () => answers.Add($"{name} yes"), () => answers.Add($"{name} no"));

    [Fact]
    public void Question_is_answered_once_and_the_back_key_means_no()
    {
        var firstQuestion = Ask("first");
        input.Wait(1);
        firstQuestion.ClickYes();
        firstQuestion.OnKeyBack();
        input.Wait(1);
        Ask("second").OnKeyBack();
        input.Wait(1);
        Assert.Equal(["first yes", "second no"], answers);
        Assert.False(screens.IsPopUpShowing);
    }

    [Fact]
    public void New_popup_replaces_another_of_its_kind_and_the_loading_indicator()
    {
        SocialPopUpManager.ShowLoading();
        Ask("first");
        input.Wait(1);
        Assert.False(screens.IsInputBlocked);
        Ask("second");
        SocialPopUpManager.ShowPopUp(new SocialPopUpNotice());
        input.Wait(1);
        Assert.Equal(2, screens.ShowingPopups.Count);
        SocialPopUpManager.HideAllPopUp();
        input.Wait(1);
        Assert.Empty(screens.ShowingPopups);
        Assert.Empty(answers);
    }

    [Theory]
    [InlineData(24, 60, "account/garden-young", "account/garden-grown")]
    [InlineData(60, 45, "account/garden-grown", "account/garden-young")]
    public void Garden_with_the_lower_level_is_drawn_smaller(int localLevel, int savedLevel, params string[] pictures)
    {
        static GardenSnapshot CreateGarden(int level) => new(new() { ["level"] = $"{level}" });
        var popUp = new SocialPopUpSwitchAccount(CreateGarden(localLevel), CreateGarden(savedLevel), new("", null));
        Assert.Equal(pictures, popUp.FindAll<Cell>().Select(cell => cell.Find<Icon>()!.Picture.Name));
    }

    [Theory]
    [InlineData("10.00:00:00", "1w 3d ago")]
    [InlineData("7.05:00:00", "7d 5h ago")]
    [InlineData("02:03:00", "2h 3m ago")]
    [InlineData("00:05:09", "5m 9s ago")]
    [InlineData("00:00:45", "45s")]
    [InlineData("00:00:03", "a few seconds ago")]
    [InlineData("-00:01:00", "a few seconds ago")]
    // The cloud's clock was ahead: until that date, all messages get later ones.
    [InlineData("-360.00:00:00", "")]
    public void Elapsed_time_is_shown_in_at_most_two_units(string span, string text) =>
        Assert.Equal(text, GetTimer.ConvertTimerFromNow(game.Time.GetUtcNow() - TimeSpan.Parse(span)));
}
