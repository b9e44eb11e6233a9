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
    readonly Random random;
    readonly IRemoteConfiguration? settings;
    readonly TestIdentityProvider identityProvider;
    readonly int level;
    /// <summary>The cloud in which the player is alone if the game is started without a server.</summary>
    CloudHost? ownCloud;

    /// <param name="settings">Null for the shipped ones.</param>
    /// <param name="level">Number of levels that the player has won before.</param>
    public SimulatedDevice(Random random, World world, CloudHost host, IRemoteConfiguration? settings, TestIdentityProvider identityProvider,
        int level)
    {
        (this.random, World, Host) = (random, world, host);
        (this.settings, this.identityProvider, this.level) = (settings, identityProvider, level);
        FreshGame.PrepareSettings(folder);
    }

    public World World { get; }

    /// <summary>The clock of the simulation.</summary>
    public ManualClock Clock => World.DeviceClock;

    /// <summary>The device's own clock. Null if it has the same time as the simulation.</summary>
    public TimeProvider? OwnClock { get; init; }

    public Game Game { get; private set; } = null!;
    public InputSimulator Input { get; private set; } = null!;

    public FailingCloud Cloud { get; private set; } = null!;

    /// <summary>The cloud with which the game was started last.</summary>
    public CloudHost Host { get; protected set; }

    /// <summary>Raised with the text of each notice that the game shows.</summary>
    public event Action<string>? NoticeOpened;

    /// <summary>Whether the game is running. Any action starts it if necessary.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Gifts that this device knows to be claimed, and so must not pay again.</summary>
    public HashSet<string> KnownClaims { get; } = [];

    /// <summary>ID of the account that the player uses on this device.</summary>
    public string Account => Do(() => SocialAccountData.UserID);

    protected DeviceKey DeviceKey { get; init; } = new();

    protected string PreferencesPath => folder.GetPath("player/preferences");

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
        return ConfirmPopups().OfType<SocialPopUpSwitchAccount>().Any();
    }

    /// <summary>Deletes the current account with its progress.</summary>
    public void DeleteAccount()
    {
        Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()); }, seconds: 1);
        Do(() => StateManager.I.ShowingPopups.Last().Find<InputField>()!.BeginEdit());
        Input.Type("CONFIRM");
        ConfirmPopups();
    }

    /// <summary>Closes the game normally.</summary>
    /// <param name="timeout">Maximum time in seconds to wait for the cloud.</param>
    public void Close(double timeout = MaxClosingSeconds)
    {
        Do(() => Game.RaisePaused(true), seconds: 0);
        var start = Stopwatch.GetTimestamp();
        Program.ShutDown(Game, timeout);
        if (Stopwatch.GetElapsedTime(start).TotalSeconds > MaxClosingSeconds) Log.Error("The closing game has waited for the cloud in vain.");
        IsOpen = false;
    }

    /// <summary>Closes the game, and lets it meet another cloud from the next start on.</summary>
    /// <param name="newHost">Null for the cloud of a game that is started without a server.</param>
    public virtual void MoveTo(CloudHost? newHost)
    {
        newHost ??= ownCloud ??= new(new SqliteDatabase(), time: Clock);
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
        ownCloud?.Dispose();
    }

    /// <summary>Presses the popup's last button. Of two gardens, first chooses the one with the higher level.</summary>
    static void Confirm(PopUp popUp)
    {
        PushButton? FindButton() => popUp.FindAll<PushButton>().LastOrDefault(button => button is { IsActive: true, Interactable: true });
        if (FindButton() is null) popUp.FindAll<Cell>().First(cell => cell.Find<Icon>()!.Picture.Name == "account/garden-grown").Click();
        FindButton()!.Click();
    }

    /// <summary>Closes the open popups one after the other, by pressing their last button. Returns them.</summary>
    /// <param name="code">Typed into popups that ask for one.</param>
    /// <param name="isDone">Ends this early if it returns true.</param>
    public HashSet<PopUp> ConfirmPopups(string? code = null, Func<bool>? isDone = null)
    {
        var confirmed = new HashSet<PopUp>();
        for (var i = 0; i < 30 && isDone?.Invoke() != true; i++)
        {
            Do(() =>
            {
                if (StateManager.I.IsInputBlocked || StateManager.I.ShowingPopups.LastOrDefault() is not { IsClosing: false } popUp) return;
                confirmed.Add(popUp);
                if (code is not null) popUp.Find<InputField>()?.Text = code;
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
        Clock.Advance(TimeSpan.FromSeconds(seconds));
        Game.Step(seconds, input);
    }

    /// <summary>Shows the home screen, on which nothing opens by itself.</summary>
    protected virtual void ShowFirstScreen()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.VisitScope.Cancel();
        Features.I.Get<GameEventManager>().FetchConfig();
    }

    protected void Start()
    {
        CreateGame();
        Input.Wait(SecondsAfterStart);
    }

    /// <param name="storage">The storage of a game that restarts by itself, which the new game continues to use.</param>
    void CreateGame(Storage? storage = null)
    {
        IsOpen = true;
        // The previous game may still be saving.
        Game?.Get<Storage>().WaitForWrite();
        var isNew = Game is null;
        Game = new() { Random = new(random.Next()), Time = OwnClock ?? Clock };
        storage?.AttachToCurrentGame();
        Input = new(Game, RunFrame);
        Game.Register(new GameRestart(() =>
        {
            CreateGame(Game.Get<Storage>());
            return Game;
        }));
        Program.RegisterAll(Game, new() { DataFolder = folder.Path });
        Game.Register<ICloud>(Cloud = new(new(Host, DeviceKey)));
        if (settings is not null) Game.Register(settings);
        LoginManager.I.Providers[SignInType.Device] = new DeviceCodeProvider();
        LoginManager.I.Providers[SignInType.Facebook] = identityProvider;
        World.Register(Game);
        Game.Time = OwnClock ?? Clock;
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
