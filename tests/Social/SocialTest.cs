using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tests;

/// <summary>Base class of tests of the social services. Provides a game with a <see cref="FakeCloud"/>.</summary>
public abstract class SocialTest : IDisposable
{
    readonly IDisposable logSubscription;

    private protected SocialTest()
    {
        logSubscription = Log.Capture(LogLines.Add);
        Input = new(Game);
        Game.Time = Clock;
        Game.Register<ICloud>(Cloud);
        Game.Register(new DataFolder(Folder.Path));
    }

    private protected TemporaryFolder Folder { get; } = new();
    private protected Game Game { get; } = new();
    private protected ManualClock Clock { get; } = new();
    private protected FakeCloud Cloud { get; } = new();
    private protected InputSimulator Input { get; }
    private protected List<string> LogLines { get; } = [];

    /// <summary>Signs in, and clears the list of requests afterwards.</summary>
    private protected void SignIn(string id = "anna", Fields? document = null)
    {
        Cloud.Stored[$"User/{id}"] = document ?? new() { ["firebaseUserId"] = id, ["displayName"] = id };
        FirebaseManager.I.OnFirebaseInitialized(true);
        LoginManager.I.SignIn(SignInType.Guest, accountId: id);
        Input.Wait(0.1f);
        Cloud.Requests.Clear();
    }

    public void Dispose()
    {
        logSubscription.Dispose();
        Folder.Dispose();
    }
}
