using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Where the player is between the levels.</summary>
public sealed class StateHome : GameState
{
    /// <summary>When the first thing may open by itself: on the first visit once all is seen, later when the petals are gone.</summary>
    const float FirstLook = 1, LaterLook = 0.87f;

    readonly MainPage main;
    readonly PlaceView place;
    bool didOfferCoins;

    public StateHome()
    {
        Children =
        [
            place = new(Places.I.Home, hasAnimal: false),
            new SafeArea { Fitted = strip => place.Lift = strip, Children = [Pages = new(main = new(PressPlay, () => Pages!.Choose(TabType.Shop)))] },
        ];
        Places.I.Changed += () => Game.Scope.Run(ChangePlace());
        // Live events turn grey without a line, and nobody can join them.
        TimeServerManager.I.ConnectivityChanged += Refresh;
        Pages.Chosen += page =>
        {
            if (page.Music is { } own) MusicManager.PlayMusicAt(own);
            else MusicManager.PlayMusicAtHome();
        };
        Pages.Moved += (from, to) =>
        {
            if ((from, to) == (TabType.Shop, TabType.Home)) OfferCoins();
        };
    }

    public static StateHome I => StateManager.I.FindStateByName<StateHome>("Home");

    /// <summary>Lasts from coming home until a level begins, and owns what home starts meanwhile.</summary>
    public Scope Stay { get; private set; } = new("Home");

    public CoinCounter Coins => main.Coins;
    public PushButton PlayButton => main.PlayButton;
    public HomePages Pages { get; }

    /// <summary>Shows what the player has now.</summary>
    public void Refresh()
    {
        main.Refresh();
        Pages.RefreshNews();
    }

    /// <summary>One was emptied.</summary>
    public void RefreshChests() => main.RefreshChests();

    /// <summary>It stands there before it is entered, and grows out of the splash as it will stay.</summary>
    protected override void OnCreate() => Refresh();

    /// <summary>The former place stays until all of the new one can be seen.</summary>
    IEnumerator<Wait> ChangePlace()
    {
        var art = Game.Find<Window>()?.Prepare(Places.I.Home.Pictures);
        yield return Wait.Until(() => art is not { IsDone: false });
        place.Scene = Places.I.Home;
        main.Host = place.Scene.Animal;
        Pages.Lawn = place.Scene.Lawn;
    }

    public override void OnEnter(bool isAnimated)
    {
        Game.Find<Window>()?.KeepsMore = true;
        MusicManager.PlayMusicAtHome();
        Pages.ShowHome();
        Refresh();
        base.OnEnter(isAnimated);
        EndStay();
        Stay.Run(Welcome(isFirst: HomePopupSequence.I.Visit < 0));
    }

    /// <summary>A level needs the memory for itself.</summary>
    public override void OnExit(bool isAnimated)
    {
        base.OnExit(isAnimated);
        Game.Find<Window>()?.KeepsMore = false;
    }

    public override void OnAppearAfterDismissHigherState() => Refresh();

    /// <summary>From a tab back to the garden; from there the way back leads out of the game, which waits.</summary>
    public override void OnKeyBack()
    {
        if (Pages.Current != TabType.Home) Pages.Choose(TabType.Home);
        else Game.Find<Window>()?.Minimise();
    }

    /// <summary>Into the next level, from wherever this is asked for.</summary>
    public void Play() => Play(Gameplay.I.Road);

    /// <summary>Into a level of another kind.</summary>
    public void Play(GameModeController mode)
    {
        if (StateManager.I.IsBusy) return;
        mode.Enter(() =>
        {
            EndStay();
            if (FirebaseRemoteConfigMgr.ShowInterPlay) InterstitialGate.Then("play level", () => Start(mode));
            else Start(mode);
        });
    }

    /// <summary>The large button. Whatever has opened while it was pressed comes first, and so does what the player has earned.</summary>
    void PressPlay()
    {
        if (StateManager.I.IsPopUpShowing) return;
        if (HomePopupSequence.I.SpeakFirst() is { } first) Stay.Run(first);
        else Play();
    }

    /// <summary>Shows what is due. At the start the player may still be asked something that lies over everything.</summary>
    IEnumerator<Wait> Welcome(bool isFirst)
    {
        if (isFirst) yield return Wait.Until(() => !StateManager.I.IsShielded);
        yield return Wait.For(HomePopupSequence.I.Play(isFirst ? FirstLook : LaterLook, new HomeStep(HomeMoment.FlyIns, FlyIn)));
    }

    /// <summary>What the last levels brought comes in.</summary>
    IEnumerator<Wait>? FlyIn() => main.Gains().ToArray() is { Length: > 0 } gains ? FlyIns.Play(gains) : null;

    /// <summary>Ends whatever this visit has started.</summary>
    void EndStay()
    {
        Stay.Cancel();
        Stay = new("Home");
    }

    /// <summary>Players who come from the shop may want some, once a run.</summary>
    void OfferCoins()
    {
        if (didOfferCoins || VideoCoins.Left == 0 || !RewardedVideo.IsAvailable
            || StateManager.I is { IsBusy: true } or { IsPopUpShowing: true }) return;
        didOfferCoins = true;
        StateManager.I.LoadPopup(StateFreeCoins.Id);
        StateManager.I.Surprise();
    }

    static void Start(GameModeController mode)
    {
        StateManager.I.ExitPopUpAll();
        StateManager.I.LoadState("Game", withHomeTransition: true);
        Gameplay.I.PlayGame("play_home", 1.5f, mode);
    }
}
