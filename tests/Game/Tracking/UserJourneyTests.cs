using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;
using Trillium.Tracking;

namespace Trillium.Tests;

/// <summary>Tests the user journey: an account's number of won levels, stored in the cloud. The first reported win sets it to that level's
/// number.</summary>
public sealed class UserJourneyTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly ManualClock clock = new();
    readonly Game game = new();
    readonly InputSimulator input;
    readonly List<string> results = [];

    public UserJourneyTests()
    {
        input = new(game);
        game.Time = clock;
        game.Register(new DataFolder(folder.Path));
        game.Register<ICloud>(new LocalCloud(new CloudHost(new SqliteDatabase(), time: clock)));
    }

    public void Dispose() => folder.Dispose();

    void WinLevel(int level, double secondsLater)
    {
        clock.Advance(TimeSpan.FromSeconds(secondsLater));
        new UserJourney().OnLevelEnd(level, 15, (isAccepted, count) => results.Add($"{isAccepted} {count}"));
        input.Wait(0.2f);
    }

    [Fact]
    public void Levels_count_for_the_account_unless_they_were_won_impossibly_fast()
    {
        WinLevel(7, 0);
        Assert.Empty(results);
        FirebaseManager.I.OnFirebaseInitialized(true);
        LoginManager.I.SignIn(SignInType.Guest);
        input.Wait(0.5f);
        WinLevel(8, 0);
        WinLevel(9, 14.9);
        WinLevel(10, 15);
        WinLevel(10, 20);
        WinLevel(10, 20);
        Assert.Equal(["True 8", "False 8", "True 9", "True 10", "True 10"], results);
    }

    [Fact]
    public void Levels_count_again_after_the_clock_was_ahead()
    {
        FirebaseManager.I.OnFirebaseInitialized(true);
        LoginManager.I.SignIn(SignInType.Guest);
        input.Wait(0.5f);
        WinLevel(8, secondsLater: 1_000_000);
        clock.UtcNow -= TimeSpan.FromSeconds(1_000_000);
        WinLevel(9, 20);
        WinLevel(10, 20);
        Assert.Equal(["True 8", "True 9", "True 10"], results);
    }

    [Fact]
    public void User_journey_is_stored_only_with_consent_and_deleted_without_it_even_if_another_device_has_stored_it()
    {
        FirebaseManager.I.OnFirebaseInitialized(true);
        LoginManager.I.SignIn(SignInType.Guest);
        input.Wait(0.5f);
        var consent = game.Register<IConsent>(new LocalConsent());
        game.Register<IUserJourney>(new UserJourney());
        var path = $"UserJourneys/{LoginManager.CurrentUser!.Id}";
        bool Exists()
        {
            var exists = false;
            game.Get<ICloud>().Documents.Read(path, answer => exists = answer.Value!.Exists);
            input.Wait(0.2f);
            return exists;
        }

        WinLevel(7, 0);
        Assert.False(Exists());
        consent.Choose(true);
        WinLevel(8, 20);
        Assert.True(Exists());
        consent.Choose(false);
        Assert.False(Exists());
        WinLevel(9, 20);
        Assert.False(Exists());
        game.Get<ICloud>().Documents.Merge(path, new() { ["uid"] = "from elsewhere" }, _ => { });
        Assert.True(Exists());
        LoginManager.I.SignIn(SignInType.Guest);
        input.Wait(0.5f);
        Assert.False(Exists());
        Assert.Equal(["True 8"], results);
    }

    [Fact]
    public void Crash_reports_contain_the_id_of_the_account()
    {
        List<string> events = [];
        game.Register<IAnalytics>(new RecordingAnalytics(events));
        TrackingManager.I.InitTracking();
        FirebaseManager.I.OnFirebaseInitialized(true);
        LoginManager.I.SignIn(SignInType.Guest);
        input.Wait(0.5f);
        Assert.Contains($"firebaseUserId = {LoginManager.CurrentUser!.Id}", events);
    }
}
