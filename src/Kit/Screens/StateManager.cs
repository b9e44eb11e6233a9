using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Opens screens by name: one full screen, and popups above it. Input is blocked while they change.</summary>
public sealed class StateManager : Node
{
    readonly Dictionary<string, Func<GameState>> stateBuilders = [];
    readonly Dictionary<string, Func<PopUp>> popUpBuilders = [];
    readonly Dictionary<string, GameState> states = [];
    readonly List<PopUp> popUps = [];
    readonly Shield shield = new();
    readonly PopUpBackgrounds backgrounds = new();
    /// <summary>When the back key was last pressed, in real time.</summary>
    double lastBack = double.NegativeInfinity;

    public static StateManager I => Game.Current.Get<StateManager>();

    public GameState? CurrentState { get; private set; }
    public string CurrentStateName => CurrentState?.Name ?? "";

    /// <summary>The open popups, the topmost last. Includes those that are closing.</summary>
    public IReadOnlyList<PopUp> ShowingPopups => popUps;

    /// <summary>Whether a popup is open that is not closing.</summary>
    public bool IsPopUpShowing => popUps.Exists(popUp => !popUp.IsClosing);

    /// <summary>Whether a change to another full screen is in progress.</summary>
    public bool IsBusy { get; private set; }

    public PetalTransition? Transition { get; set; }

    /// <summary>Raised with the popup's name when its opening animation begins.</summary>
    public event Action<string>? PopUpOpened;
    /// <summary>Raised with the popup's name when its closing animation begins. Not raised if it closes without one.</summary>
    public event Action<string>? PopUpClosing;
    /// <summary>Raised with the name of the new full screen. <see cref="CurrentState"/> can still be the previous one.</summary>
    public event Action<string>? StateEntered;

    /// <summary>Registers a full screen. It is created when first needed, then kept.</summary>
    public void AddState(string name, Func<GameState> build) => stateBuilders.Add(name, build);

    /// <summary>Registers a popup. It is created each time it opens.</summary>
    public void AddPopUp(string name, Func<PopUp> build) => popUpBuilders.Add(name, build);

    /// <summary>Blocks the back key, and input to screens and popups, until the returned object is disposed.</summary>
    public IDisposable EnableShield() => shield.Block();

    /// <summary>Blocks input for a moment, so that a screen that opens by itself does not receive a click meant for the previous one.</summary>
    public void BlockInputBriefly()
    {
        const float reactionTime = 0.5f;
        var blocker = shield.Block();
        Scope.AfterReal(reactionTime, blocker.Dispose);
    }

    /// <summary>Whether input and the back key are blocked.</summary>
    public bool IsInputBlocked => shield.IsBlocking;

    /// <summary>Whether the home screen accepts input, and nothing is open above it.</summary>
    public bool IsHomeIdle => CurrentStateName == "Home" && !IsBusy && !IsInputBlocked && popUps.Count == 0;

    /// <summary>Returns the full screen with this name, and creates it first if necessary. Null if it cannot be created.</summary>
    public GameState? FindStateByName(string name)
    {
        if (states.TryGetValue(name, out var existing)) return existing;
        if (Build(name, stateBuilders) is not { } state) return null;
        state.Visible = false;
        state.Layer ??= Layers.States;
        states.Add(name, Add(state));
        return state;
    }

    public T FindStateByName<T>(string name) where T : GameState => (T)FindStateByName(name)!;

    /// <summary>Shows the first full screen without a transition. If <paramref name="callsOnEnter"/> is false, <see cref="GameState.OnEnter"/> is not
    /// called and <see cref="StateEntered"/> is not raised.</summary>
    public void ShowFirst(string name, bool callsOnEnter)
    {
        CurrentState = FindStateByName(name);
        if (CurrentState is not { } state) return;
        state.Visible = true;
        if (callsOnEnter) Enter(state, isAnimated: false);
    }

    /// <summary>Changes to the full screen with this name. Does nothing while another change is in progress.</summary>
    public void LoadState(string name, bool withTransition = false)
    {
        if (IsBusy || CurrentStateName == name || FindStateByName(name) is not { } next) return;
        Scope.Run(Switch(next, withTransition ? Transition : null), $"to {name}");
    }

    /// <summary>Opens the popup with this name, or returns the open one. Null if it is unknown or cannot be created.</summary>
    public PopUp? LoadPopup(string name)
    {
        if (popUps.Find(popUp => popUp.Name == name && !popUp.IsClosing) is { } openPopUp) return openPopUp;
        return Build(name, popUpBuilders) is { } built ? Open(built) : null;
    }

    /// <summary>Opens a popup above the others.</summary>
    public T Open<T>(T popUp) where T : PopUp
    {
        popUps.Add(Add(popUp));
        UpdatePopUps();
        Scope.Run(Enter(popUp), $"open {popUp.Name}");
        return popUp;
    }

    /// <summary>Closes the topmost popup.</summary>
    public void ExitPopUp()
    {
        if (popUps.FindLast(popUp => !popUp.IsClosing) is { } top) ExitPopUp(top);
        else Log.Info("NO CURRENT POP-UP");
    }

    /// <summary>Closes this popup, even if others are above it.</summary>
    public void ExitPopUp(PopUp popUp)
    {
        if (popUp.IsClosing || !popUps.Contains(popUp)) return;
        popUp.IsClosing = true;
        Scope.Run(Leave(popUp), $"close {popUp.Name}");
    }

    /// <summary>Closes all popups: the topmost with its animation, the others at once.</summary>
    public void ExitPopUpAll()
    {
        PopUp[] openPopUps = [.. popUps.Where(popUp => !popUp.IsClosing)];
        foreach (var popUp in openPopUps.SkipLast(1))
        {
            popUp.IsClosing = true;
            popUp.OnExit(isAnimated: false);
            Remove(popUp);
        }
        if (openPopUps.Length > 0) ExitPopUp(openPopUps[^1]);
    }

    /// <summary>Whether a popup with this name is open or closing.</summary>
    public bool IsShowingPopUp(string name) => popUps.Exists(popUp => popUp.Name == name);

    protected override void OnCreate()
    {
        Add(backgrounds);
        Add(shield);
    }

    protected override void OnFrame()
    {
        if (!Game.IsBackPressed || IsInputBlocked) return;
        var isRepeated = Game.Clock.Real - lastBack <= Pointers.MaxDoubleClickTime;
        lastBack = Game.Clock.Real;
        if (popUps.Count > 0) popUps[^1].OnKeyBack();
        // Pressed twice, the key closes the popup or leaves the page, but does not also minimize the window.
        else if (!isRepeated) CurrentState?.OnKeyBack();
    }

    static T? Build<T>(string name, Dictionary<string, Func<T>> builders) where T : GameState
    {
        if (!builders.TryGetValue(name, out var build))
        {
            Log.Error($"Unknown screen \"{name}\"");
            return null;
        }
        try
        {
            var built = build();
            built.Name = name;
            return built;
        }
        catch (Exception error)
        {
            Log.Error($"Cannot create the screen \"{name}\": {error}");
            return null;
        }
    }

    IEnumerator<Wait> Switch(GameState next, PetalTransition? transition)
    {
        var previous = CurrentState;
        IsBusy = true;
        var blocker = shield.Block();
        // When a level starts, the previous screen stays visible until the petals cover it. They may have to wait for their pictures.
        var exitsWhenCovered = next.Name == "Game" && transition is not null;
        try
        {
            if (!exitsWhenCovered) previous?.OnExit(isAnimated: true);
            if (transition is null)
            {
                yield return Wait.Frame;
                Change();
            }
            else
            {
                transition.Play(Change);
                yield return Wait.Until(() => !transition.IsPlaying);
            }
        }
        finally
        {
            CurrentState = next;
            IsBusy = false;
            blocker.Dispose();
        }

        void Change()
        {
            if (exitsWhenCovered) previous?.OnExit(isAnimated: false);
            Enter(next, isAnimated: next.Name != "Game");
            previous?.Visible = false;
        }
    }

    IEnumerator<Wait> Enter(PopUp popUp)
    {
        var isEntered = false;
        using var blocker = shield.Block();
        try
        {
            popUp.OnEnter(isAnimated: true);
            Sounds.I.Play("popUp");
            PopUpOpened?.Invoke(popUp.Name);
            isEntered = true;
            yield return Wait.Seconds(popUp.FadeInDuration);
        }
        finally
        {
            // A popup that throws must not stay open invisibly and block the screen.
            if (!isEntered) ExitPopUp(popUp);
        }
    }

    IEnumerator<Wait> Leave(PopUp popUp)
    {
        using var blocker = shield.Block();
        UpdatePopUps();
        try
        {
            PopUpClosing?.Invoke(popUp.Name);
            popUp.OnExit(isAnimated: true);
            yield return Wait.Seconds(GameState.FadeOutDuration);
        }
        finally
        {
            Remove(popUp);
            var top = popUps.Count > 0 ? popUps[^1] : CurrentState;
            // The player may have gained or spent coins in the closed popup.
            foreach (var counter in top?.FindAll<CoinCounter>() ?? []) counter.Refresh();
            top?.OnAppearAfterDismissHigherState();
        }
    }

    void Enter(GameState state, bool isAnimated)
    {
        state.OnEnter(isAnimated);
        StateEntered?.Invoke(state.Name);
    }

    void Remove(PopUp popUp)
    {
        popUps.Remove(popUp);
        popUp.Destroy();
        UpdatePopUps();
    }

    internal void UpdatePopUps()
    {
        for (var i = 0; i < popUps.Count; i++) popUps[i].Layer = Layers.PopUps + i * Layers.PopUpDistance;
        Sounds.I.Music.IsPaused = popUps.Exists(popUp => popUp.PausesMusic && !popUp.IsClosing);
        backgrounds.Update([.. popUps.Where(popUp => !popUp.IsClosing)]);
    }
}
