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
    readonly CloudHost host;
    readonly DeviceKey key;
    readonly IRemoteConfiguration settings;
    Game game = null!;
    Hand hand = null!;

    /// <param name="account">Opened already on another device; null for a new one.</param>
    public PlayedDevice(World world, HandClock clock, CloudHost host, DeviceKey key, IRemoteConfiguration settings, string? account)
    {
        (this.world, this.clock, this.host, this.key, this.settings) = (world, clock, host, key, settings);
        Start(() =>
        {
            GameData.SetLevel(account is null ? 30 : 1);
            if (account is null) return;
            LastLoginInfo.Kept = new(SignInType.Device, account);
            CloudSave.Choose(account, bringsThis: false);
        });
        if (account is null) Do(() => { game.Scope.Run(CloudSave.I.Share(_ => { })); }, seconds: 2);
        else VisitHome();
    }

    public CutCloud Cloud { get; private set; } = null!;

    /// <summary>What somebody knows who sits before it: the gifts that were taken.</summary>
    public HashSet<string> Known { get; } = [];

    public string Account => Do(() => SocialAccountData.UserID);

    public void Do(Action action, float seconds = 0.05f)
    {
        game.Post(action);
        hand.Wait(seconds);
    }

    public T Do<T>(Func<T> ask)
    {
        T answer = default!;
        Do(() => { answer = ask(); });
        return answer;
    }

    /// <summary>Comes home, where progress is settled, and stays for a while.</summary>
    public void VisitHome() => Do(() => { game.Scope.Run(CloudSave.I.Sync()); }, seconds: 1.2f);

    public void Restart()
    {
        Do(() => Storage.I.Close());
        Start();
    }

    public void Dispose()
    {
        game.Pause(true);
        folder.Dispose();
    }

    void Start(Action? prepare = null)
    {
        game = new() { Time = clock };
        hand = new(game, (seconds, signals) =>
        {
            clock.Pass(TimeSpan.FromSeconds(seconds));
            game.Step(seconds, signals);
        });
        Program.RegisterAll(game, new() { DataFolder = folder.Path });
        game.Register<ICloud>(Cloud = new(new(host, key)));
        game.Register(settings);
        world.Surround(game);
        prepare?.Invoke();
        StateManager.I.Begin("Home", enters: true);
        StateHome.I.Stay.Cancel();
        Features.I.Get<GameEventManager>().FetchConfig();
        AutoLogin.Start();
        hand.Wait(2);
    }
}
