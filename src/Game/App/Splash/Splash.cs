using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>The splash screen. Loads the game, and closes when the first screen is ready.</summary>
public sealed class Splash : Canvas
{
    const float MaxWaitForSettings = 4;
    const float ThumbnailFadeTime = 0.5f, FadeTime = 0.4f, ShortFadeTime = 0.2f;

    readonly Scene main;
    readonly Image thumbnail;
    readonly Box foreground;
    IDisposable? inputShield;
    Routine? placeAnimation;

    /// <param name="main">The scene after the splash screen.</param>
    public Splash(Scene main) : base("Splash")
    {
        this.main = main;
        Layer = Layers.Splash;
        Children =
        [
            thumbnail = new Skin("logo") { Picture = Places.I.Home.Thumbnail },
            new Image(SpecialThemeManager.I.CurrentTheme?.Logo ?? "logo") { Y = 270, Size = new(840, 333) },
            foreground = new("words")
            {
                Anchor = Anchor.Fill, Alpha = 0,
                Children =
                [
                    new Spinner { Y = 1728, Size = new(96, 96) },
                    new Label(new QuoteData(Content.ReadText("quotes")).GetQuote(), Look.OutlinedText) { Y = 1836, Width = 940, Wraps = true },
                ],
            },
        ];
    }

    /// <summary>Returns whether the first screen has to wait for the player's answer to the consent form.</summary>
    public Func<bool> MustWaitForConsent { get; init; } = () => false;

    /// <summary>Starts or continues a level. Called only if the game begins in one.</summary>
    public Action PlayLevel { get; init; } = () => { };

    /// <summary>Called when the first screen opens.</summary>
    public Action OnFirstScreenShown { get; init; } = () => { };

    /// <summary>Shows a thumbnail from the first frame on, until the background scene is loaded.</summary>
    protected override void OnCreate()
    {
        inputShield = StateManager.I.EnableShield();
        Game.Find<Window>()?.PreloadNow(thumbnail.Picture);
        placeAnimation = Run(ShowPlace());
        Run(ShowForeground());
    }

    protected override void OnStart() => Run(RunStartup());

    protected override void OnDestroy() => inputShield?.Dispose();

    IEnumerator<Wait> ShowPlace()
    {
        var preload = Game.Find<Window>()?.Preload(Places.I.Home.Pictures);
        yield return Wait.Until(() => preload is not { IsDone: false });
        Insert(0, new PlaceView(Places.I.Home, hasAnimal: false));
        yield return thumbnail.FadeTo(0, ThumbnailFadeTime);
        thumbnail.Destroy();
    }

    /// <summary>Fades in the text and the spinner when they are rendered. Otherwise they would appear suddenly after the first frames.</summary>
    IEnumerator<Wait> ShowForeground()
    {
        yield return Wait.FrameEnd;
        yield return Wait.Until(() => Game.Find<Window>()?.TryLoadTextures(foreground) != false);
        foreground.FadeTo(1, ShortFadeTime);
    }

    IEnumerator<Wait> RunStartup()
    {
        if (Storage.I.LostDataPath is { } lostDataPath)
        {
            yield return Wait.Seconds(1);
            yield return Wait.For(ShowNotice(onConfirmed => FailureCard.ForLostProgress(lostDataPath, onConfirmed)));
        }
        GameData.InstallDate();
        var showsTerms = GameData.IsFirstSplash();
        if (showsTerms)
        {
            yield return Wait.Until(() => placeAnimation is not { IsRunning: true });
            yield return Wait.For(ShowNotice(onConfirmed => new TermsPanel(onConfirmed)));
        }
        GameData.FirstSplash();

        yield return Wait.Seconds(0.1f);
        Game.Persistent.Add(new GameManager());
        var load = Game.Load(main, isHeld: true);
        yield return Wait.Seconds(showsTerms ? 0.5f : 1.5f);

        yield return Wait.For(PrepareFirstScreen(load));
        var startsInLevel = StateManager.I.CurrentStateName == "Game";

        try
        {
            GameData.EnterSession();
            if (startsInLevel)
            {
                PlayLevel();
                yield return Wait.For(CoverWithPetals());
            }
            else
            {
                yield return Wait.Seconds(1.1f);
                // Otherwise the text would shine through the controls that fade in there.
                yield return foreground.FadeTo(0, FadeTime);
                StateManager.I.ShowFirst("Home", callsOnEnter: true);
            }
            IAds.I?.ShowBannerOnEnter();
            inputShield?.Dispose();
            OnFirstScreenShown();
            if (!startsInLevel) yield return Wait.For(FadeIntoHome());
        }
        finally
        {
            // Remove the splash screen even after an exception, because it would block the first screen.
            Destroy();
        }
    }

    /// <summary>Covers the splash screen with petals, which open again in the level. A fade would mix two different background scenes.</summary>
    IEnumerator<Wait> CoverWithPetals()
    {
        var isCovered = false;
        Layer = Layers.Transition - 1;
        StateManager.I.Transition!.Play(() => isCovered = true);
        yield return Wait.Until(() => isCovered);
    }

    /// <summary>Fades in only the controls of the home screen, because both screens show the same background scene.</summary>
    IEnumerator<Wait> FadeIntoHome()
    {
        var home = StateManager.I.CurrentState;
        var placeView = home?.Find<PlaceView>();
        Find<PlaceView>()?.Destroy();
        if (home?.Find<SafeArea>() is { } controls)
        {
            controls.Alpha = 0;
            controls.FadeTo(1, ShortFadeTime);
        }
        yield return Scope.Change(0, 1, FadeTime, progress => placeView?.BottomMargin = progress * SafeArea.BottomInset);
    }

    /// <summary>Shows the first screen behind the splash screen once it is loaded. After an error, the player can try again.</summary>
    IEnumerator<Wait> PrepareFirstScreen(SceneLoad load)
    {
        while (true)
        {
            yield return Wait.Until(() => load.Progress >= 0.9f || load.Error is not null);
            var deadline = Game.Clock.Game + MaxWaitForSettings;
            yield return Wait.Until(() => !MustWaitForConsent() && (FirebaseRemoteConfigMgr.IsFinished || Game.Clock.Game > deadline));
            load.IsHeld = false;
            yield return Wait.Until(() => load.IsDone || load.Error is not null);
            // Wait until the background scene has replaced its thumbnail.
            yield return Wait.Until(() => placeAnimation is not { IsRunning: true });
            if (load.Error is null) StateManager.I.ShowFirst(GameData.StartsInLevel ? "Game" : "Home", callsOnEnter: false);
            if (StateManager.I.CurrentState is not null) yield break;
            yield return Wait.For(ShowNotice(onConfirmed => FailureCard.ForStartupError(onConfirmed)));
            load = Game.Load(main, isHeld: true);
        }
    }

    /// <summary>Shows a notice until the player confirms it.</summary>
    IEnumerator<Wait> ShowNotice(Func<Action, Visual> createNotice)
    {
        var isConfirmed = false;
        var notice = Add(createNotice(() => isConfirmed = true));
        foreground.FadeTo(0, FadeTime);
        yield return Wait.Until(() => isConfirmed);
        notice.ScaleTo(0.9f, GameState.FadeOutDuration);
        notice.FadeTo(0, GameState.FadeOutDuration).Then(() => notice.Destroy());
        foreground.FadeTo(1, FadeTime);
    }
}
