using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Runs the game with the sample event. The next session continues with the stored progress.</summary>
sealed class Session : IGameEventManager
{
    [ThreadStatic] static Storage? previousStorage;

    public Session(string file, ManualClock clock, IRemoteConfiguration settings, bool knowsTime = true, Func<Feature>? feature = null)
    {
        // Wait for a running write of the previous session: otherwise it could overwrite the saves of this one.
        previousStorage?.WaitForWrite();
        Game = new() { Time = clock };
        Input = new(Game);
        previousStorage = Game.Register(new Storage(new(file)));
        Game.Register(settings);
        Game.Register<INetwork>(Network);
        Game.Register<IGameEventManager>(this);
        Game.Register(new TimeServerManager(Network));
        Game.Persistent.Add(new StateManager());
        StateManager.I.AddState("Home", () => new EmptyState());
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        var manager = Features.I.Add(new GameEventManager());
        if (feature is not null) Features.I.Add(feature());
        Event = Features.I.Add(new SampleEvent());
        manager.FetchConfig();
        if (knowsTime) ReportTime();
        Input.Wait(1.1f);
    }

    public Game Game { get; }
    public InputSimulator Input { get; }
    public SampleEvent Event { get; }
    public int Level { get; set; } = 12;
    public SimulatedNetwork Network { get; } = new();
    public int Coins => Stock.Coins.Count;
    public bool AreBannerAdsEnabled { get; private set; } = true;
    /// <summary>The analytics events tracked so far, each with its parameters.</summary>
    public List<string> TrackedEvents { get; } = [];

    sealed class EmptyState : GameState;

    /// <summary>Lets the time server answer the request that the game has sent at the start.</summary>
    /// <param name="date">The date to report, or null for that of the device's clock.</param>
    public void ReportTime(DateTime? date = null) => Network.SendTime(date is { } known ? new(known, TimeSpan.Zero) : Game.Time.GetUtcNow());

    /// <summary>Lets the time request fail, so that the game has to use the device's clock.</summary>
    public void FailTimeRequest() => Network.SendTime(null);

    /// <summary>Wins a level. <see cref="Level"/> stays the same.</summary>
    public void Win()
    {
        Features.I.OnLevelStart(Level);
        Features.I.OnLevelEnd(new(Level, LevelOutcome.Won, 0));
    }

    /// <summary>Taps the button with the given name on the topmost popup.</summary>
    public void Tap(string name) => Input.Tap(StateManager.I.ShowingPopups[^1].FindAll<Control>().First(control => control.Name == name));

    /// <summary>Starts the steps that features run on the home screen, such as opening a popup.</summary>
    public void VisitHome()
    {
        foreach (var step in Features.I.All.SelectMany(feature => feature.HomeSteps))
            if (step.Open() is { } routine) Game.Scope.Run(routine);
    }

    /// <summary>Visits the home screen and closes the popups that open there. Returns their names.</summary>
    public string CollectHomePopups()
    {
        VisitHome();
        Input.Wait(1);
        var popupNames = string.Join(", ", StateManager.I.ShowingPopups.Select(popUp => popUp.Name));
        StateManager.I.ExitPopUpAll();
        Input.Wait(1);
        return popupNames;
    }

    int IGameEventManager.GetCurrentLevel() => Level;
    void IGameEventManager.TrackEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters) =>
        TrackedEvents.Add($"{name} {string.Join(", ", parameters.ToArray().Select(parameter => $"{parameter.Key} {parameter.Value}"))}");
    void IGameEventManager.Play() { }
    void IGameEventManager.SetEnableBannerAds(bool isEnabled) => AreBannerAdsEnabled = isEnabled;
}
