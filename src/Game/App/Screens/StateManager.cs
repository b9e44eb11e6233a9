using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Knows all screens by name: one full screen is current, popups are stacked on it. Fingers are locked out while anything changes.</summary>
public sealed class StateManager : Node
{
    readonly Dictionary<string, Func<GameState>> builders = [];
    readonly Dictionary<string, GameState> built = [];
    readonly List<GameState> popUps = [];
    readonly HashSet<GameState> closing = [];
    readonly Shield shield = new();
    readonly Dusk dusk = new();
    bool isSwitching;

    public static StateManager I => Game.Current.Get<StateManager>();

    public GameState? CurrentState { get; private set; }
    public string CurrentStateName => CurrentState?.Name ?? "";

    /// <summary>The shown popups, the uppermost last.</summary>
    public IReadOnlyList<GameState> ShowingPopups => popUps;

    /// <summary>A switch of full screens is under way.</summary>
    public bool IsBusy => isSwitching;

    public IScreenTransition? Transition { get; set; }

    /// <summary>Seconds since the last full-screen ad, or since the start.</summary>
    public float IntersGeneralTimeCounter { get; private set; }

    /// <summary>The board must not be touched (true), or may be again.</summary>
    public event Action<bool>? BoardLocked;
    public event Action<string>? PopUpOpened;
    /// <summary>A popup begins to close; counters below it may want to show what it changed.</summary>
    public event Action<string>? PopUpClosing;
    public event Action<string>? StateEntered;

    /// <summary>Makes a screen known. It is built when it is first shown, and then kept.</summary>
    public void Add(string name, Func<GameState> build) => builders.Add(name, build);

    /// <summary>Locks fingers and the back key out until the answer is disposed.</summary>
    public IDisposable EnableShield() => shield.Hold();

    /// <summary>Fingers and the back key are locked out: something is under way.</summary>
    public bool IsShielded => shield.IsUp;

    /// <summary>The screen of that name, built now if it was not yet; null and a log line where nobody knows it, or it cannot be built.</summary>
    public GameState? FindStateByName(string name)
    {
        if (built.TryGetValue(name, out var known)) return known;
        if (!builders.TryGetValue(name, out var build))
        {
            Log.Error($"There is no screen \"{name}\"");
            return null;
        }
        try
        {
            var made = build();
            made.Name = name;
            made.Visible = false;
            made.Layer ??= Layers.States;
            built.Add(name, Add(made));
            return made;
        }
        catch (Exception error)
        {
            Log.Error($"The screen \"{name}\" cannot be shown: {error}");
            return null;
        }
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
        if (isSwitching || CurrentStateName == name || FindStateByName(name) is not { } next) return;
        Scope.Run(Switch(next, withHomeTransition ? Transition : null), $"to {name}");
    }

    public void LoadPopup(string name)
    {
        if (FindStateByName(name) is not { } popUp) return;
        if (popUps.Contains(popUp) && !closing.Contains(popUp) && popUp is { Visible: true, Alpha: > 0 }) return;
        Scope.Run(Open(popUp), $"open {name}");
    }

    /// <summary>Closes the uppermost popup.</summary>
    public void ExitPopUp()
    {
        var top = popUps.FindLast(popUp => !closing.Contains(popUp));
        if (top is null) Log.Info("NO CURRENT POP-UP");
        else ExitPopUp(top);
    }

    /// <summary>Closes this popup, wherever it stands; nothing happens when it is closing or gone.</summary>
    public void ExitPopUp(GameState popUp)
    {
        if (popUps.Contains(popUp) && closing.Add(popUp)) Scope.Run(Close(popUp), $"close {popUp.Name}");
    }

    public void HidePopUp(string name)
    {
        if (popUps.Find(popUp => popUp.Name == name) is { } popUp) ExitPopUp(popUp);
        else Log.Info($"NO CURRENT POP-UP: {name}");
    }

    /// <summary>Closes all that are shown now: the uppermost with its animation, those below it at once.</summary>
    public void ExitPopUpAll()
    {
        GameState[] shown = [.. popUps.Where(popUp => !closing.Contains(popUp))];
        foreach (var popUp in shown.SkipLast(1))
        {
            popUps.Remove(popUp);
            popUp.OnExit(isAnimated: false);
        }
        if (shown.Length > 0) ExitPopUp(shown[^1]);
    }

    public bool IsShowingPopUp(string name) => popUps.Exists(popUp => popUp.Name == name);

    /// <summary>Whether a popup is shown that is not on its way out.</summary>
    public bool IsPopUpShowing => popUps.Exists(popUp => !closing.Contains(popUp));

    public void ResetInterGeneralTimerCounter() => IntersGeneralTimeCounter = 0;

    public static bool EnoughLevelToShowInterGeneral() => GameData.GetCurrentLevel() + 1 >= FirebaseRemoteConfigMgr.LevelStartShowInter;

    public bool EnoughCDTimeToShowInterGeneral() => IntersGeneralTimeCounter > FirebaseRemoteConfigMgr.TimeBetween2IntersGeneral;

    /// <summary>Whether an ad between two screens is due. Whoever shows one asks this first.</summary>
    public bool CanShowInterGeneral() => EnoughLevelToShowInterGeneral() && EnoughCDTimeToShowInterGeneral();

    protected override void OnCreate()
    {
        Add(dusk);
        Add(shield);
    }

    protected override void OnFrame()
    {
        IntersGeneralTimeCounter += Game.Clock.Delta;
        if (!Game.IsBackPressed || IsShielded) return;
        (popUps.Count > 0 ? popUps[^1] : CurrentState)?.OnKeyBack();
    }

    IEnumerator<Wait> Switch(GameState next, IScreenTransition? transition)
    {
        var former = CurrentState;
        isSwitching = true;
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
            isSwitching = false;
            grip.Dispose();
        }

        void Change()
        {
            Enter(next, isAnimated: next.Name != "Game");
            former?.Visible = false;
        }
    }

    IEnumerator<Wait> Open(GameState popUp)
    {
        closing.Remove(popUp);
        popUps.Remove(popUp);
        popUps.Add(popUp);
        Restack();
        var isEntered = false;
        var grip = shield.Hold();
        try
        {
            BoardLocked?.Invoke(true);
            popUp.OnEnter(isAnimated: true);
            Sounds.I.Play("popUp");
            PopUpOpened?.Invoke(popUp.Name);
            isEntered = true;
            yield return Wait.Seconds(popUp.FadeInDuration);
        }
        finally
        {
            grip.Dispose();
            // One that breaks must not stand in the way unseen.
            if (!isEntered) ExitPopUp(popUp);
        }
    }

    IEnumerator<Wait> Close(GameState popUp)
    {
        var grip = shield.Hold();
        Restack();
        try
        {
            PopUpClosing?.Invoke(popUp.Name);
            if (!IsPopUpShowing) BoardLocked?.Invoke(false);
            popUp.OnExit(isAnimated: true);
            yield return Wait.Seconds(popUp.FadeOutDuration);
        }
        finally
        {
            grip.Dispose();
            // Opened again meanwhile, it stays.
            if (closing.Remove(popUp))
            {
                popUp.Visible = false;
                popUps.Remove(popUp);
                Restack();
                (popUps.Count > 0 ? popUps[^1] : CurrentState)?.OnAppearAfterDismissHigherState();
            }
        }
    }

    void Enter(GameState state, bool isAnimated)
    {
        state.OnEnter(isAnimated);
        StateEntered?.Invoke(state.Name);
    }

    void Restack()
    {
        for (var i = 0; i < popUps.Count; i++) popUps[i].Layer = Layers.PopUps + i * Layers.BetweenPopUps;
        dusk.LieBelow([.. popUps.Where(popUp => popUp.Darkens && !closing.Contains(popUp))]);
    }
}
