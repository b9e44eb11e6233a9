using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>A run of the game with nothing in it but the sample event, for a player whose store lasts from run to run.</summary>
sealed class Session : ITimeServer, INetwork, IGameEventManager
{
    [ThreadStatic] static Storage? former;

    Action<DateTimeOffset?>? told;

    public Session(string file, HandClock clock, IRemoteConfiguration settings, bool knowsTime = true, Func<Feature>? first = null)
    {
        // What the run before still writes must not come after what this one writes.
        former?.Finish();
        Game = new() { Time = clock };
        Hand = new(Game);
        former = Game.Register(new Storage(new(file)));
        Game.Register(settings);
        Game.Register<INetwork>(this);
        Game.Register<IGameEventManager>(this);
        Game.Register(new TimeServerManager(this));
        Game.Lasting.Add(new StateManager());
        StateManager.I.AddState("Home", () => new Nothing());
        StateManager.I.Begin("Home", enters: true);
        var manager = Features.I.Add(new GameEventManager());
        if (first is not null) Features.I.Add(first());
        Event = Features.I.Add(new SampleEvent());
        manager.FetchConfig();
        if (knowsTime) TellTime();
        Hand.Wait(1.1f);
    }

    public Game Game { get; }
    public Hand Hand { get; }
    public SampleEvent Event { get; }
    public int Level { get; set; } = 12;
    public bool IsReachable { get; set; } = true;
    public int Coins => Stock.Coins.Count;
    public bool HasBanner { get; private set; } = true;
    /// <summary>What the events have reported.</summary>
    public List<string> Reports { get; } = [];

    sealed class Nothing : GameState;

    /// <summary>The server that was asked at the start answers.</summary>
    /// <param name="date">The true one; that of the device's clock unless it is wrong.</param>
    public void TellTime(DateTime? date = null) => told!(date is { } known ? new(known, TimeSpan.Zero) : Game.Time.GetUtcNow());

    /// <summary>It does not know: the device's clock has to do.</summary>
    public void TellNothing() => told!(null);

    public void Win()
    {
        Features.I.OnLevelStart(Level);
        Features.I.OnLevelEnd(new(Level, LevelOutcome.Won, 0));
    }

    /// <summary>Taps the button of that name on the uppermost popup.</summary>
    public void Tap(string button) => Hand.Tap(StateManager.I.ShowingPopups[^1].FindAll<Control>().First(control => control.Name == button));

    /// <summary>Opens on home what waits there.</summary>
    public void VisitHome()
    {
        foreach (var step in Features.I.All.SelectMany(feature => feature.Steps))
            if (step.Open() is { } steps) Game.Scope.Run(steps);
    }

    /// <summary>Comes home, and closes what opens there: answers what it was.</summary>
    public string LookIn()
    {
        VisitHome();
        Hand.Wait(1);
        var opened = string.Join(", ", StateManager.I.ShowingPopups.Select(popUp => popUp.Name));
        StateManager.I.ExitPopUpAll();
        Hand.Wait(1);
        return opened;
    }

    void ITimeServer.Ask(Action<DateTimeOffset?> answer) => told = answer;
    int IGameEventManager.GetCurrentLevel() => Level;
    void IGameEventManager.TrackEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters) =>
        Reports.Add($"{name} {string.Join(", ", parameters.ToArray().Select(parameter => $"{parameter.Key} {parameter.Value}"))}");
    void IGameEventManager.Play() { }
    void IGameEventManager.SetEnableBannerAds(bool isEnabled) => HasBanner = isEnabled;
}
