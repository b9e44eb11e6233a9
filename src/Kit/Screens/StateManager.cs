using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Knows all screens by name: one full screen is current, popups are stacked on it. Fingers are locked out while anything changes.</summary>
public sealed class StateManager : Node
{
    readonly Dictionary<string, Func<GameState>> stateBuilders = [];
    readonly Dictionary<string, Func<PopUp>> popUpBuilders = [];
    readonly Dictionary<string, GameState> states = [];
    readonly List<PopUp> popUps = [];
    readonly Shield shield = new();
    readonly PopUpShade shade = new();

    public static StateManager I => Game.Current.Get<StateManager>();

    public GameState? CurrentState { get; private set; }
    public string CurrentStateName => CurrentState?.Name ?? "";

    /// <summary>The shown popups, the uppermost last.</summary>
    public IReadOnlyList<PopUp> ShowingPopups => popUps;

    /// <summary>Whether a popup is shown that is not on its way out.</summary>
    public bool IsPopUpShowing => popUps.Exists(popUp => !popUp.IsClosing);

    /// <summary>A switch of full screens is under way.</summary>
    public bool IsBusy { get; private set; }

    public PetalTransition? Transition { get; set; }

    public event Action<string>? PopUpOpened;
    /// <summary>A popup begins to close; counters below it may want to show what it changed.</summary>
    public event Action<string>? PopUpClosing;
    public event Action<string>? StateEntered;

    /// <summary>Makes a full screen known. It is built when it is first shown, and then kept.</summary>
    public void AddState(string name, Func<GameState> build) => stateBuilders.Add(name, build);

    /// <summary>Makes a popup known. It is built anew each time it opens.</summary>
    public void AddPopUp(string name, Func<PopUp> build) => popUpBuilders.Add(name, build);

    /// <summary>Locks fingers and the back key out until the answer is disposed.</summary>
    public IDisposable EnableShield() => shield.Hold();

    /// <summary>Something has opened by itself: a tap that was meant for what lay there before must not hit it.</summary>
    public void Surprise()
    {
        const float reaction = 0.5f;
        var grip = shield.Hold();
        Scope.AfterReal(reaction, grip.Dispose);
    }

    /// <summary>Fingers and the back key are locked out: something is under way.</summary>
    public bool IsShielded => shield.IsUp;

    /// <summary>The full screen of that name, built now if it was not yet; null and a log line where nobody knows it,
    /// or it cannot be built.</summary>
    public GameState? FindStateByName(string name)
    {
        if (states.TryGetValue(name, out var known)) return known;
        if (Build(name, stateBuilders) is not { } state) return null;
        state.Visible = false;
        state.Layer ??= Layers.States;
        states.Add(name, Add(state));
        return state;
    }

    public T FindStateByName<T>(string name) where T : GameState => (T)FindStateByName(name)!;

    /// <summary>Makes a full screen current without any ceremony: the first one of a run. It may stand there before it is entered.</summary>
    public void Begin(string name, bool enters)
    {
        CurrentState = FindStateByName(name);
        if (CurrentState is not { } state) return;
        state.Visible = true;
        if (enters) Enter(state, isAnimated: false);
    }

    public void LoadState(string name, bool withHomeTransition = false)
    {
        if (IsBusy || CurrentStateName == name || FindStateByName(name) is not { } next) return;
        Scope.Run(Switch(next, withHomeTransition ? Transition : null), $"to {name}");
    }

    /// <summary>Opens the popup of that name, unless it is open. Null where nobody knows it, or it cannot be built.</summary>
    public PopUp? LoadPopup(string name)
    {
        if (popUps.Find(popUp => popUp.Name == name && !popUp.IsClosing) is { } open) return open;
        return Build(name, popUpBuilders) is { } built ? Open(built) : null;
    }

    /// <summary>Opens a popup on top of the others.</summary>
    public T Open<T>(T popUp) where T : PopUp
    {
        popUps.Add(Add(popUp));
        Restack();
        Scope.Run(Enter(popUp), $"open {popUp.Name}");
        return popUp;
    }

    /// <summary>Closes the uppermost popup.</summary>
    public void ExitPopUp()
    {
        if (popUps.FindLast(popUp => !popUp.IsClosing) is { } top) ExitPopUp(top);
        else Log.Info("NO CURRENT POP-UP");
    }

    /// <summary>Closes this popup, wherever it stands; nothing happens when it is closing or gone.</summary>
    public void ExitPopUp(PopUp popUp)
    {
        if (popUp.IsClosing || !popUps.Contains(popUp)) return;
        popUp.IsClosing = true;
        Scope.Run(Leave(popUp), $"close {popUp.Name}");
    }

    /// <summary>Closes all that are shown now: the uppermost with its animation, those below it at once.</summary>
    public void ExitPopUpAll()
    {
        PopUp[] open = [.. popUps.Where(popUp => !popUp.IsClosing)];
        foreach (var popUp in open.SkipLast(1))
        {
            popUp.IsClosing = true;
            popUp.OnExit(isAnimated: false);
            Remove(popUp);
        }
        if (open.Length > 0) ExitPopUp(open[^1]);
    }

    public bool IsShowingPopUp(string name) => popUps.Exists(popUp => popUp.Name == name);

    protected override void OnCreate()
    {
        Add(shade);
        Add(shield);
    }

    protected override void OnFrame()
    {
        if (!Game.IsBackPressed || IsShielded) return;
        if (popUps.Count > 0) popUps[^1].OnKeyBack();
        else CurrentState?.OnKeyBack();
    }

    static T? Build<T>(string name, Dictionary<string, Func<T>> builders) where T : GameState
    {
        if (!builders.TryGetValue(name, out var build))
        {
            Log.Error($"There is no screen \"{name}\"");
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
            Log.Error($"The screen \"{name}\" cannot be shown: {error}");
            return null;
        }
    }

    IEnumerator<Wait> Switch(GameState next, PetalTransition? transition)
    {
        var former = CurrentState;
        IsBusy = true;
        var grip = shield.Hold();
        try
        {
            // The old screen stays whole until the petals cover it.
            if (next.Name == "Game") Scope.After(transition is null ? 0 : 1, () => former?.OnExit(isAnimated: true));
            else former?.OnExit(isAnimated: true);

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
            grip.Dispose();
        }

        void Change()
        {
            Enter(next, isAnimated: next.Name != "Game");
            former?.Visible = false;
        }
    }

    IEnumerator<Wait> Enter(PopUp popUp)
    {
        var isEntered = false;
        using var grip = shield.Hold();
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
            // One that breaks must not stand in the way unseen.
            if (!isEntered) ExitPopUp(popUp);
        }
    }

    IEnumerator<Wait> Leave(PopUp popUp)
    {
        using var grip = shield.Hold();
        Restack();
        try
        {
            PopUpClosing?.Invoke(popUp.Name);
            popUp.OnExit(isAnimated: true);
            yield return Wait.Seconds(GameState.FadeOutDuration);
        }
        finally
        {
            Remove(popUp);
            if (popUps.Count > 0) popUps[^1].OnAppearAfterDismissHigherState();
            else CurrentState?.OnAppearAfterDismissHigherState();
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
        Restack();
    }

    internal void Restack()
    {
        for (var i = 0; i < popUps.Count; i++) popUps[i].Layer = Layers.PopUps + i * Layers.BetweenPopUps;
        Sounds.I.Music.IsPaused = popUps.Exists(popUp => popUp.SilencesMusic && !popUp.IsClosing);
        shade.LieBelow([.. popUps.Where(popUp => !popUp.IsClosing)]);
    }
}
