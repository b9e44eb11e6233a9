using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;
using Trillium.Tracking;

namespace Trillium.Tests;

public sealed class UserJourneyTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly HandClock clock = new();
    readonly Game game = new();
    readonly Hand hand;
    readonly List<string> answers = [];

    public UserJourneyTests()
    {
        hand = new(game);
        game.Time = clock;
        game.Register(new DataFolder(folder.Path));
        game.Register<ICloud>(new LocalCloud(new CloudHost(new SqliteDatabase(), time: clock)));
    }

    public void Dispose() => folder.Dispose();

    void Win(int level, double secondsLater)
    {
        clock.Pass(TimeSpan.FromSeconds(secondsLater));
        new UserJourney().OnLevelEnd(level, 15, (isAccepted, count) => answers.Add($"{isAccepted} {count}"));
        hand.Wait(0.2f);
    }

    [Fact]
    public void Levels_count_for_the_account_when_they_were_not_won_faster_than_anybody_can()
    {
        Win(7, 0);
        Assert.Empty(answers);
        FirebaseManager.I.OnFirebaseInitialized(true);
        LoginManager.I.SignIn(SignInType.Guest);
        hand.Wait(0.5f);
        Win(8, 0);
        Win(9, 14.9);
        Win(10, 15);
        Win(10, 20);
        Win(10, 20);
        Assert.Equal(["True 8", "False 8", "True 9", "True 10", "True 10"], answers);
    }

    [Fact]
    public void Who_says_no_to_notes_leaves_no_journey_in_the_cloud_not_even_one_from_another_device()
    {
        FirebaseManager.I.OnFirebaseInitialized(true);
        LoginManager.I.SignIn(SignInType.Guest);
        hand.Wait(0.5f);
        var consent = game.Register<IConsent>(new LocalConsent());
        game.Register<IUserJourney>(new UserJourney());
        var path = $"UserJourneys/{LoginManager.CurrentUser!.Id}";
        bool IsKept()
        {
            var isKept = false;
            game.Get<ICloud>().Documents.Read(path, answer => isKept = answer.Value!.Exists);
            hand.Wait(0.2f);
            return isKept;
        }

        Win(8, 0);
        Assert.True(IsKept());
        consent.Choose(false);
        Assert.False(IsKept());
        Win(9, 20);
        Assert.False(IsKept());
        game.Get<ICloud>().Documents.Merge(path, new() { ["uid"] = "from elsewhere" }, _ => { });
        Assert.True(IsKept());
        LoginManager.I.SignIn(SignInType.Guest);
        hand.Wait(0.5f);
        Assert.False(IsKept());
        Assert.Equal(["True 8"], answers);
    }

    [Fact]
    public void Reports_of_crashes_name_the_account_that_has_signed_in()
    {
        List<string> notes = [];
        game.Register<IAnalytics>(new Notebook(notes));
        TrackingManager.I.InitTracking();
        FirebaseManager.I.OnFirebaseInitialized(true);
        LoginManager.I.SignIn(SignInType.Guest);
        hand.Wait(0.5f);
        Assert.Contains($"firebaseUserId = {LoginManager.CurrentUser!.Id}", notes);
    }
}
