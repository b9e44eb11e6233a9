using System.Diagnostics;
using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Sync;

namespace Trillium.Tools;

/// <summary>A device of a simulated player, with the complete game. Starts the game when it is first used.</summary>
class SimulatedDevice : IDisposable
{
    /// <summary>Much more than the game needs, because many simulations run in parallel.</summary>
    const double MaxClosingSeconds = 60;

    readonly TemporaryFolder folder = new();
    readonly World world;
    readonly ManualClock clock;
    readonly Random random;
    /// <summary>The cloud in which the player is alone if the game is started without a server.</summary>
    readonly CloudHost ownCloud;
    readonly DeviceKey key = new();
    readonly IRemoteConfiguration? settings;
    readonly TestIdentityProvider identityProvider;
    readonly int level;

    /// <param name="settings">Null for the shipped ones.</param>
    /// <param name="level">Number of levels that the player has won before.</param>
    public SimulatedDevice(Random random, World world, ManualClock clock, CloudHost host, IRemoteConfiguration? settings,
        TestIdentityProvider identityProvider, int level)
    {
        (this.random, this.world, this.clock, Host) = (random, world, clock, host);
        (this.settings, this.identityProvider, this.level) = (settings, identityProvider, level);
        ownCloud = new(new SqliteDatabase(), time: clock);
    }

    /// <summary>The device's own clock. Null if it has the same time as the simulation.</summary>
    public TimeProvider? Clock { get; init; }

    public Game Game { get; private set; } = null!;
    public InputSimulator Input { get; private set; } = null!;

    public FailingCloud Cloud { get; private set; } = null!;

    /// <summary>The cloud with which the game was started last.</summary>
    public CloudHost Host { get; private set; }

    /// <summary>Raised with the text of each notice that the game shows.</summary>
    public event Action<string>? NoticeOpened;

    /// <summary>Whether the game is running. Any action starts it if necessary.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Gifts that this device knows to be claimed, and so must not pay again.</summary>
    public HashSet<string> KnownClaims { get; } = [];

    /// <summary>ID of the account that the player uses on this device.</summary>
    public string Account => Do(() => SocialAccountData.UserID);

    /// <summary>Runs an action in a frame of the game, and then simulates this many seconds. Starts the game if it is closed.</summary>
    public void Do(Action action, float seconds = 0.05f)
    {
        if (!IsOpen) Start();
        Game.Post(action);
        Input.Wait(seconds);
        // If the game restarts, wait until the transition has ended, because changes in the old game would be lost.
        Input.WaitUntil(() => Game.Persistent.FindAll<PetalTransition>().All(petals => !petals.IsPlaying), 10);
    }

    /// <summary>Returns a value that is read in a frame of the game.</summary>
    public T Do<T>(Func<T> getValue)
    {
        T value = default!;
        Do(() => { value = getValue(); });
        return value;
    }

    /// <summary>Opens the home screen, synchronizes the progress, and waits.</summary>
    public void VisitHome(float seconds = 1.2f) => Do(() =>
    {
        SocialPopUpManager.HideAllPopUp();
        StateHome.I.Pages.ShowHome();
        Game.Scope.Run(CloudSave.I.Sync());
    }, seconds);

    /// <summary>Synchronizes until the account has the same progress as this device. Returns false if that does not succeed.</summary>
    public bool Synchronize()
    {
        // Wait for pending answers, which may not contain the latest changes by other devices.
        Do(() => { }, seconds: 1);
        for (var attempt = 0; attempt < 8; attempt++)
        {
            VisitHome();
            if (Do(() => UserManager.I.CurrentUser is { } user && AccountCopy.Read(user)?.Hash == DeviceGarden.Snapshot.Hash)) return true;
        }
        return false;
    }

    /// <summary>Signs in with the identity of this person, and confirms all popups. Returns whether the player had to choose between two
    /// gardens.</summary>
    public bool SignIn(string person)
    {
        Do(() =>
        {
            identityProvider.Choose = (_, answer) => answer(person);
            Game.Scope.Run(SignInFlow.Run(SignInType.Facebook));
        });
        return ConfirmPopUps().OfType<SocialPopUpSwitchAccount>().Any();
    }

    /// <summary>Deletes the current account with its progress.</summary>
    public void DeleteAccount()
    {
        Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()); }, seconds: 1);
        Do(() => StateManager.I.ShowingPopups.Last().Find<InputField>()!.BeginEdit());
        Input.Type("CONFIRM");
        ConfirmPopUps();
    }

    /// <summary>Closes the game normally.</summary>
    public void Close()
    {
        Do(() => Game.RaisePaused(true));
        var start = Stopwatch.GetTimestamp();
        Program.ShutDown(Game, MaxClosingSeconds);
        if (Stopwatch.GetElapsedTime(start).TotalSeconds > MaxClosingSeconds) Log.Error("The closing game has waited for the cloud in vain.");
        IsOpen = false;
    }

    /// <summary>Closes the game, and lets it meet another cloud from the next start on.</summary>
    /// <param name="newHost">Null for the cloud of a game that is started without a server.</param>
    public void MoveTo(CloudHost? newHost)
    {
        newHost ??= ownCloud;
        if (Host == newHost) return;
        if (IsOpen) Close();
        Host = newHost;
    }

    /// <summary>Simulates a power failure: changes that the game has not begun to save are lost. Then starts the game again.</summary>
    public void Crash() => Start();

    public void Dispose()
    {
        Game?.RaisePaused(true);
        folder.Dispose();
        ownCloud.Dispose();
    }

    /// <summary>Presses the popup's last button. Of two gardens, first chooses the one with the higher level.</summary>
    public static void Confirm(PopUp popUp)
    {
        PushButton? FindButton() => popUp.FindAll<PushButton>().LastOrDefault(button => button is { IsActive: true, Interactable: true });
        if (FindButton() is null) popUp.FindAll<Cell>().First(cell => cell.Find<Icon>()!.Picture.Name == "account/garden-grown").Click();
        FindButton()!.Click();
    }

    /// <summary>Closes the open popups one after the other, by pressing their last button. Returns them.</summary>
    HashSet<PopUp> ConfirmPopUps()
    {
        var confirmed = new HashSet<PopUp>();
        for (var i = 0; i < 30; i++)
        {
            Do(() =>
            {
                if (StateManager.I.IsInputBlocked || StateManager.I.ShowingPopups.LastOrDefault() is not { IsClosing: false } popUp) return;
                confirmed.Add(popUp);
                Confirm(popUp);
            }, seconds: 0.2f);
        }
        return confirmed;
    }

    /// <summary>Seconds that the game runs after its start before the player can act.</summary>
    protected virtual float SecondsAfterStart => 2;

    /// <summary>Runs a frame of the game.</summary>
    protected virtual void RunFrame(double seconds, FrameInput input)
    {
        clock.Advance(TimeSpan.FromSeconds(seconds));
        Game.Step(seconds, input);
    }

    /// <summary>Shows the home screen, on which nothing opens by itself.</summary>
    protected virtual void ShowFirstScreen()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        Features.I.Get<GameEventManager>().FetchConfig();
    }

    void Start()
    {
        CreateGame();
        Input.Wait(SecondsAfterStart);
    }

    void CreateGame()
    {
        IsOpen = true;
        // The previous game may still be saving.
        Game?.Get<Storage>().WaitForWrite();
        var isNew = Game is null;
        Game = new() { Random = new(random.Next()), Time = Clock ?? clock };
        Input = new(Game, RunFrame);
        Game.Register(new GameRestart(() =>
        {
            CreateGame();
            return Game;
        }));
        Program.RegisterAll(Game, new() { DataFolder = folder.Path });
        Game.Register<ICloud>(Cloud = new(new(Host, key)));
        if (settings is not null) Game.Register(settings);
        LoginManager.I.Providers[SignInType.Facebook] = identityProvider;
        world.Register(Game);
        Game.Time = Clock ?? clock;
        StateManager.I.PopUpOpened += _ =>
        {
            if (StateManager.I.ShowingPopups.Last() is SocialPopUpNotice notice) NoticeOpened?.Invoke(notice.Find<Label>()!.Text);
        };
        if (isNew) GameData.SetLevel(level);
        ShowFirstScreen();
        // The game may have connected to the cloud that this one replaces.
        Cloud.Connect(_ => AutoLogin.Start());
    }
}
