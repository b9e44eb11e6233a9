using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>Runs one feature in a window without the rest of the game. Nothing is saved.</summary>
static class DemoVerb
{
    public static int Run(string[] args)
    {
        if (args is ["pass", "--check"]) return Check();
        if (args is not ["pass" or "daily"]) throw new UsageException("Name the feature to run.");
        using var window = new Window("Trillium");
        using var mixer = new Mixer(new RaylibSpeaker());
        var game = Build(args[0], mixer);
        game.Register(window);
        new WindowLoop(game, window).Run();
        return 0;
    }

    /// <summary>Checks, without a window, that the demo's home screen has the button of the mission pass.</summary>
    static int Check()
    {
        var game = Build("pass", new());
        new InputSimulator(game).Wait(2);
        var hasButton = MissionPassInstaller.IsSpawnedButtonMissionPass(StateManager.I.CurrentState!);
        Console.WriteLine(hasButton ? "the button of the mission pass is on the home screen" : "the button of the mission pass is missing");
        return hasButton ? 0 : 1;
    }

    internal static Game Build(string featureName, Mixer mixer)
    {
        var game = new Game();
        game.Register<INetwork>(new SystemNetwork());
        game.Register(new TimeServerManager(new DeviceTimeServer()));
        game.Register<IRemoteConfiguration>(
            featureName == "daily" ? new CalendarConfiguration() : new ConfigurationFile(Path.Combine(Content.Folder, "configuration.json")));
        game.Register<IStore>(new LocalStore(() => 1));
        game.Persistent.Add(new Sounds(mixer, new SoundLibrary().Render));
        game.Persistent.Add(new StateManager());
        (string, string)[] rewards =
        [
            ("H", "kit/heart"), ("F", "icons/clock-frozen"), ("E", "icons/extra-place"), ("M", "icons/magnet"),
            ("S", "icons/shuffle"), ("U", "icons/undo"),
        ];
        foreach (var (code, picture) in rewards)
            Rewards.I.Add(RewardKind.FromStock(new(code, code, initialCount: 0), code, picture, picture));
        Rewards.I.Add(WeeklyChallengeGameEvent.DoubleCollect.Reward);
        var home = new DemoHome();
        game.Register<IGameEventManager>(home);
        var eventManager = Features.I.Add(new GameEventManager());
        if (featureName == "daily") FirebaseRemoteConfigMgr.OnFetchedData += Features.I.Add(new DailyRewardFeature()).ReloadConfig;
        else Features.I.Add(new MissionPassGameEvent());
        FirebaseRemoteConfigMgr.OnFetchedData += eventManager.FetchConfig;
        FirebaseRemoteConfigMgr.Fetch();
        StateManager.I.AddState("Home", () => home);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        return game;
    }
}
