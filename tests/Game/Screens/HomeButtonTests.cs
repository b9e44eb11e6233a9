using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class HomeButtonTests
{
    [Fact]
    public void Mouse_over_a_home_button_shows_the_title_of_the_screen_that_it_opens()
    {
        // At Christmas, with all features unlocked.
        using var fresh = new FreshGame(day: new(2027, 12, 20));
        GameData.SetLevel(40);
        GameData.SetRemoveAds();
        GameData.EnterSession();
        GameData.EnterSession();
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait(1.2f);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        fresh.Input.Wait(1);
        var buttons = StateHome.I.FindAll<SideButton>().Where(button => button.IsActive).ToList();
        Assert.InRange(buttons.Count, 10, int.MaxValue);
        Assert.All(buttons, button =>
        {
            for (var i = 0; i < 60; i++) fresh.Input.Send(button.CanvasArea.Center, FingerPhase.Hovering);
            var title = StateHome.I.Find<Tooltip>()?.Find<Label>()!.Text ?? button.Text;
            fresh.Input.Tap(button);
            fresh.Input.Wait(1);
            var texts = StateManager.I.ShowingPopups.SelectMany(popUp => popUp.FindAll<Label>()).Select(label => label.Text).ToList();
            StateManager.I.ExitPopUpAll();
            fresh.Input.Wait(1);
            Assert.Contains(title, texts);
        });
    }

    /// <summary>The home screen is created before the player unlocks the features, and can stay open until the next season.</summary>
    [Fact]
    public void Pictures_follow_the_season_and_are_grey_while_locked()
    {
        using var fresh = new FreshGame(day: new(2027, 3, 28));
        GameData.SetLevel(2);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        fresh.Input.Wait(2);
        Assert.Same(Picture.Find("holiday/icon-easter").Grey, GetPicture("Feast"));
        GameData.SetLevel(6);
        fresh.Input.Wait(2);
        Assert.Equal(("holiday/icon-easter", "gifts/easter/button"), (GetPicture("Feast").Name, GetPicture("Gifts").Name));
        Assert.Same(Picture.Find("holiday/icon-easter"), GetPicture("Feast"));
        fresh.Clock.Advance(new DateTime(2027, 12, 20) - new DateTime(2027, 3, 28));
        fresh.Input.Wait(2);
        Assert.Equal(("holiday/icon-xmas", "gifts/winter/button"), (GetPicture("Feast").Name, GetPicture("Gifts").Name));

        static Picture GetPicture(string button) => ((Image)StateHome.I.FindAll<SideButton>().First(each => each.Name == button).IconBox).Picture;
    }
}
