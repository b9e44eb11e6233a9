using Trillium.App;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tools;

/// <summary>One of the devices on which somebody plays the same garden: the whole game, of which only the rules are asked.</summary>
sealed class PlayedDevice : IDisposable
{
    readonly TemporaryFolder folder = new();
    readonly World world;
    readonly HandClock clock;
    readonly Random random;
    readonly CloudHost host;
    readonly DeviceKey key;
    readonly IRemoteConfiguration settings;
    readonly LocalPeople people;
    Game game = null!;
    Hand hand = null!;

    /// <param name="account">Opened already on another device; null for a new one.</param>
    public PlayedDevice(Random random, World world, HandClock clock, CloudHost host, DeviceKey key, IRemoteConfiguration settings, LocalPeople people,
        string? account)
    {
        (this.random, this.world, this.clock, this.host, this.key, this.settings, this.people) = (random, world, clock, host, key, settings, people);
        Start(() =>
        {
            GameData.SetLevel(account is null ? 30 : 1);
            if (account is null) return;
            LastLoginInfo.Saved = new(SignInType.Device, account);
            CloudSave.Choose(account, bringsThis: false);
        });
        if (account is null) Do(() => { game.Scope.Run(CloudSave.I.Share(_ => { })); }, seconds: 2);
        else VisitHome();
    }

    public CutCloud Cloud { get; private set; } = null!;

    /// <summary>Whether its window is open. Whoever does something on it opens that first.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>What somebody knows who sits before it: the gifts that were taken.</summary>
    public HashSet<string> Known { get; } = [];

    public string Account => Do(() => SocialAccountData.UserID);

    public void Do(Action action, float seconds = 0.05f)
    {
        if (!IsOpen) Start();
        game.Post(action);
        hand.Wait(seconds);
        // Behind the petals the game is built anew: what is done in the old one counts no more.
        hand.WaitUntil(() => game.Lasting.FindAll<PetalTransition>().All(petals => !petals.IsPlaying), 10);
    }

    public T Do<T>(Func<T> ask)
    {
        T answer = default!;
        Do(() => { answer = ask(); });
        return answer;
    }

    /// <summary>Comes home, where progress is settled, and stays for a while. What teams have to tell is read and closed.</summary>
    public void VisitHome(float seconds = 1.2f) => Do(() =>
    {
        SocialPopUpManager.HideAllPopUp();
        StateHome.I.Pages.ShowHome();
        game.Scope.Run(CloudSave.I.Sync());
    }, seconds);

    /// <summary>Whether the account has the same garden as this device, once somebody was at home for long enough.</summary>
    public bool Settle()
    {
        // An answer from before it was left says nothing of what others have done since.
        Do(() => { }, seconds: 1);
        for (var visits = 0; visits < 8; visits++)
        {
            VisitHome();
            if (Do(() => UserManager.I.CurrentUser is { } user && CloudSave.GardenOf(user)?.Print == CloudSave.Here.Print)) return true;
        }
        return false;
    }

    /// <summary>Signs in from the settings as one of some people, and says yes to whatever is asked.</summary>
    public void SignIn(string person)
    {
        Do(() =>
        {
            people.Choose = (_, answer) => answer(person);
            game.Scope.Run(SignInRoad.Walk(SignInType.Facebook));
        });
        SayYes();
    }

    /// <summary>Deletes the account that it is in, and all progress with it.</summary>
    public void DeleteAccount()
    {
        Do(() => { SocialPopUpManager.ShowPopUp(new SocialPopUpDeleteAccount()); }, seconds: 1);
        Do(() => StateManager.I.ShowingPopups.Last().Find<InputField>()!.Begin());
        hand.Type("CONFIRM");
        SayYes();
    }

    /// <summary>Closes the window in order.</summary>
    public void Close()
    {
        Do(() => game.Pause(true));
        // Many lives at once keep the machine busy.
        Program.End(game, patience: 60);
        IsOpen = false;
    }

    /// <summary>The power fails: what is not on the disk yet is lost.</summary>
    public void Die() => Start();

    public void Dispose()
    {
        game.Pause(true);
        folder.Dispose();
    }

    /// <summary>Presses what stands on the uppermost popup until nothing more is asked.</summary>
    void SayYes()
    {
        for (var i = 0; i < 30; i++)
        {
            Do(() =>
            {
                if (StateManager.I.IsShielded || StateManager.I.ShowingPopups.LastOrDefault() is not { IsClosing: false } popUp) return;
                popUp.FindAll<PushButton>().LastOrDefault(button => button is { IsActive: true, Interactable: true })?.Click();
            }, seconds: 0.2f);
        }
    }

    void Start(Action? prepare = null)
    {
        Open();
        prepare?.Invoke();
        ComeHome();
        hand.Wait(2);
    }

    void Open()
    {
        IsOpen = true;
        // The former game may still be writing.
        game?.Get<Storage>().Finish();
        game = new() { Random = new(random.Next()), Time = clock };
        hand = new(game, (seconds, signals) =>
        {
            clock.Pass(TimeSpan.FromSeconds(seconds));
            game.Step(seconds, signals);
        });
        game.Register(new Renewal(() =>
        {
            Open();
            ComeHome();
            return game;
        }));
        Program.RegisterAll(game, new() { DataFolder = folder.Path });
        game.Register<ICloud>(Cloud = new(new(host, key)));
        game.Register(settings);
        LoginManager.I.Providers[SignInType.Facebook] = people;
        world.Surround(game);
    }

    void ComeHome()
    {
        StateManager.I.Begin("Home", enters: true);
        StateHome.I.Stay.Cancel();
        Features.I.Get<GameEventManager>().FetchConfig();
        AutoLogin.Start();
    }
}
