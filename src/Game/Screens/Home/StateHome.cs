using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>The home screen.</summary>
public sealed class StateHome : GameState
{
    /// <summary>Seconds until something can open automatically, on the first visit and on later ones.</summary>
    const float FirstVisitDelay = 1, LaterVisitDelay = 0.87f;

    readonly MainPage mainPage;
    readonly PlaceView placeView;
    bool didOfferCoins;

    public StateHome()
    {
        Children =
        [
            placeView = new(Places.I.Home, hasAnimal: false),
            new SafeArea
            {
                OnBottomChanged = height => placeView.BottomMargin = height,
                Children = [Pages = new(mainPage = new(PressPlay, () => Pages!.Choose(TabType.Shop)))],
            },
        ];
        Places.I.Changed += () => Game.Scope.Run(ChangeScenery());
        // The buttons of some events show whether there is a network.
        TimeServerManager.I.ConnectivityChanged += Refresh;
        Pages.SlideStarted += page =>
        {
            if (page.Music is { } music) MusicManager.PlayMusic(music);
            else MusicManager.PlayMusicAtHome();
        };
        Pages.SlideEnded += (from, to) =>
        {
            // A gift taken during the slide has flown to the other page's counter.
            if (to == TabType.Home) Coins.Refresh();
            if ((from, to) == (TabType.Shop, TabType.Home)) OfferCoins();
        };
    }

    public static StateHome I => StateManager.I.FindStateByName<StateHome>("Home");

    /// <summary>Owns the routines that open popups during this visit of the home screen. Cancelled when a level begins.</summary>
    public Scope VisitScope { get; private set; } = new("Home");

    public CoinCounter Coins => mainPage.Coins;
    public PushButton PlayButton => mainPage.PlayButton;
    public HomePages Pages { get; }

    /// <summary>Updates the home page and the badges of all tabs.</summary>
    public void Refresh()
    {
        mainPage.Refresh();
        Pages.UpdateBadges();
    }

    public void RefreshChests() => mainPage.RefreshChests();

    /// <summary>Updates the screen before it is entered, because it is already visible behind the splash screen.</summary>
    protected override void OnCreate() => Refresh();

    /// <summary>Changes the background scene as soon as the pictures of the new one are loaded.</summary>
    IEnumerator<Wait> ChangeScenery()
    {
        var preload = Game.Find<Window>()?.Preload(Places.I.Home.Pictures);
        yield return Wait.Until(() => preload is not { IsDone: false });
        placeView.ShownPlace = Places.I.Home;
        mainPage.Host = placeView.ShownPlace.Animal;
        Pages.Lawn = placeView.ShownPlace.Lawn;
    }

    public override void OnEnter(bool isAnimated)
    {
        Game.Find<Window>()?.KeepsUnusedPictures = true;
        MusicManager.PlayMusicAtHome();
        Pages.ShowHome();
        Refresh();
        base.OnEnter(isAnimated);
        BeginVisit();
    }

    /// <summary>Allows unused pictures to be deleted, which frees memory for the level.</summary>
    public override void OnExit(bool isAnimated)
    {
        base.OnExit(isAnimated);
        Game.Find<Window>()?.KeepsUnusedPictures = false;
    }

    public override void OnAppearAfterDismissHigherState()
    {
        Refresh();
        // An event that changes the music may have begun or ended meanwhile.
        MusicManager.RefreshCurrentMusic();
    }

    /// <summary>Returns to the home page, or minimizes the window if the home page is already shown.</summary>
    public override void OnKeyBack()
    {
        if (Pages.Current != TabType.Home) Pages.Choose(TabType.Home);
        else Game.Find<Window>()?.Minimize();
    }

    /// <summary>Starts the next level.</summary>
    public void Play() => Play(Gameplay.I.MainMode);

    /// <summary>Starts a level of a game mode.</summary>
    public void Play(GameModeController mode)
    {
        if (StateManager.I.IsBusy) return;
        mode.Enter(() =>
        {
            EndVisit();
            if (FirebaseRemoteConfigMgr.HasInterstitialBeforeLevel) InterstitialGate.ShowIfDue("play level", () => Start(mode));
            else Start(mode);
        });
    }

    /// <summary>Opens earned rewards or a new event if there are any; otherwise starts a level. Called by every button that starts an ordinary level:
    /// players who always use the same one must not miss their rewards.</summary>
    public void PressPlay()
    {
        if (StateManager.I.IsPopUpShowing) return;
        if (HomePopupSequence.I.OpenBeforeLevel() is { } dueSteps)
        {
            Pages.Choose(TabType.Home);
            VisitScope.Run(dueSteps);
        }
        else Play();
    }

    void BeginVisit()
    {
        EndVisit();
        VisitScope.Run(OpenDueSteps(isFirst: HomePopupSequence.I.VisitIndex < 0));
    }

    /// <summary>Opens what is due. On the first visit, waits while input is blocked, for example by a consent form. Begins another visit if the home
    /// screen is still open when a new day begins, or when the date becomes known.</summary>
    IEnumerator<Wait> OpenDueSteps(bool isFirst)
    {
        if (isFirst) yield return Wait.Until(() => !StateManager.I.IsInputBlocked);
        yield return Wait.For(HomePopupSequence.I.Play(isFirst ? FirstVisitDelay : LaterVisitDelay, new HomeStep(HomeStepKind.FlyIns, ShowGains)));
        while (!HomePopupSequence.I.IsNewDay || !HomePopupSequence.CanOpenPopUp()) yield return Wait.Seconds(1);
        BeginVisit();
    }

    IEnumerator<Wait>? ShowGains() => mainPage.FindGains().ToArray() is { Length: > 0 } gains ? FlyIns.Play(gains) : null;

    void EndVisit()
    {
        VisitScope.Cancel();
        VisitScope = new("Home");
    }

    /// <summary>Offers coins for a video when the player returns from the shop, at most once until the game is restarted.</summary>
    void OfferCoins()
    {
        if (didOfferCoins || VideoCoins.VideosLeft == 0 || !RewardedVideo.IsAvailable
            || StateManager.I is { IsBusy: true } or { IsPopUpShowing: true }) return;
        didOfferCoins = true;
        StateManager.I.LoadPopup(StateFreeCoins.Id);
        StateManager.I.BlockInputBriefly();
    }

    static void Start(GameModeController mode)
    {
        StateManager.I.ExitPopUpAll();
        StateManager.I.LoadState("Game", withTransition: true);
        Gameplay.I.PlayGame("play_home", 1.5f, mode);
    }
}
