using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>The home screen, shown between levels.</summary>
public sealed class StateHome : GameState
{
    /// <summary>Seconds until something can open automatically: on the first visit when the screen is complete, later after the transition.</summary>
    const float FirstVisitDelay = 1, LaterVisitDelay = 0.87f;

    readonly MainPage main;
    readonly PlaceView place;
    bool didOfferCoins;

    public StateHome()
    {
        Children =
        [
            place = new(Places.I.Home, hasAnimal: false),
            new SafeArea
            {
                OnBottomChanged = height => place.BottomMargin = height,
                Children = [Pages = new(main = new(PressPlay, () => Pages!.Choose(TabType.Shop)))],
            },
        ];
        Places.I.Changed += () => Game.Scope.Run(ChangeScenery());
        // Live events are disabled without a network.
        TimeServerManager.I.ConnectivityChanged += Refresh;
        Pages.Chosen += page =>
        {
            if (page.Music is { } music) MusicManager.PlayMusicAt(music);
            else MusicManager.PlayMusicAtHome();
        };
        Pages.Moved += (from, to) =>
        {
            if ((from, to) == (TabType.Shop, TabType.Home)) OfferCoins();
        };
    }

    public static StateHome I => StateManager.I.FindStateByName<StateHome>("Home");

    /// <summary>Owns the routines started on the home screen. Cancelled when a level begins.</summary>
    public Scope VisitScope { get; private set; } = new("Home");

    public CoinCounter Coins => main.Coins;
    public PushButton PlayButton => main.PlayButton;
    public HomePages Pages { get; }

    /// <summary>Updates all pages to the player's current values.</summary>
    public void Refresh()
    {
        main.Refresh();
        Pages.UpdateBadges();
    }

    /// <summary>Called when a chest has been emptied.</summary>
    public void RefreshChests() => main.RefreshChests();

    /// <summary>Already visible behind the splash screen, before it is entered.</summary>
    protected override void OnCreate() => Refresh();

    /// <summary>Keeps the previous scenery until the new one is ready to be drawn.</summary>
    IEnumerator<Wait> ChangeScenery()
    {
        var preload = Game.Find<Window>()?.Preload(Places.I.Home.Pictures);
        yield return Wait.Until(() => preload is not { IsDone: false });
        place.ShownPlace = Places.I.Home;
        main.Host = place.ShownPlace.Animal;
        Pages.Lawn = place.ShownPlace.Lawn;
    }

    public override void OnEnter(bool isAnimated)
    {
        Game.Find<Window>()?.KeepsUnusedPictures = true;
        MusicManager.PlayMusicAtHome();
        Pages.ShowHome();
        Refresh();
        base.OnEnter(isAnimated);
        EndVisit();
        VisitScope.Run(OpenDue(isFirst: HomePopupSequence.I.Visit < 0));
    }

    /// <summary>Frees memory for the level.</summary>
    public override void OnExit(bool isAnimated)
    {
        base.OnExit(isAnimated);
        Game.Find<Window>()?.KeepsUnusedPictures = false;
    }

    public override void OnAppearAfterDismissHigherState() => Refresh();

    /// <summary>Returns to the home page, or minimizes the window if that is already shown.</summary>
    public override void OnKeyBack()
    {
        if (Pages.Current != TabType.Home) Pages.Choose(TabType.Home);
        else Game.Find<Window>()?.Minimize();
    }

    /// <summary>Starts the next level.</summary>
    public void Play() => Play(Gameplay.I.MainMode);

    /// <summary>Starts a level of another mode.</summary>
    public void Play(GameModeController mode)
    {
        if (StateManager.I.IsBusy) return;
        mode.Enter(() =>
        {
            EndVisit();
            if (FirebaseRemoteConfigMgr.ShowInterPlay) InterstitialGate.ShowIfDue("play level", () => Start(mode));
            else Start(mode);
        });
    }

    /// <summary>Handles the play button. Open popups, earned rewards and new events come first.</summary>
    void PressPlay()
    {
        if (StateManager.I.IsPopUpShowing) return;
        if (HomePopupSequence.I.OpenBeforeLevel() is { } first) VisitScope.Run(first);
        else Play();
    }

    /// <summary>Opens everything that is due. After the start of the game, waits until questions above all screens have been answered.</summary>
    IEnumerator<Wait> OpenDue(bool isFirst)
    {
        if (isFirst) yield return Wait.Until(() => !StateManager.I.IsInputBlocked);
        yield return Wait.For(HomePopupSequence.I.Play(isFirst ? FirstVisitDelay : LaterVisitDelay, new HomeStep(HomeStepKind.FlyIns, ShowGains)));
    }

    IEnumerator<Wait>? ShowGains() => main.FindGains().ToArray() is { Length: > 0 } gains ? FlyIns.Play(gains) : null;

    void EndVisit()
    {
        VisitScope.Cancel();
        VisitScope = new("Home");
    }

    /// <summary>Offers free coins after a visit of the shop, once until the game is restarted.</summary>
    void OfferCoins()
    {
        if (didOfferCoins || VideoCoins.Left == 0 || !RewardedVideo.IsAvailable
            || StateManager.I is { IsBusy: true } or { IsPopUpShowing: true }) return;
        didOfferCoins = true;
        StateManager.I.LoadPopup(StateFreeCoins.Id);
        StateManager.I.BlockInputBriefly();
    }

    static void Start(GameModeController mode)
    {
        StateManager.I.ExitPopUpAll();
        StateManager.I.LoadState("Game", withHomeTransition: true);
        Gameplay.I.PlayGame("play_home", 1.5f, mode);
    }
}
