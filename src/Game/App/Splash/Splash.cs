using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>The splash screen. Loads the game, and fades out when the first screen is ready.</summary>
public sealed class Splash : Canvas
{
    const float MaxWaitForSettings = 4;
    const float FocusTime = 0.5f, LeaveTime = 0.4f;

    readonly Scene main;
    readonly Image thumbnail;
    readonly Box foreground;
    IDisposable? shield;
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
                Anchor = Anchor.Fill,
                Children =
                [
                    new Spinner { Y = 1728, Size = new(96, 96) },
                    new Label(new QuoteData(Content.ReadText("quotes")).GetQuote(), Look.OutlinedText) { Y = 1836, Width = 940, Wraps = true },
                ],
            },
        ];
    }

    /// <summary>Returns whether the player is still being asked for consent. Called in each frame.</summary>
    public Func<bool> MustWaitForConsent { get; init; } = () => false;

    /// <summary>Starts a level, if the game begins in one.</summary>
    public Action PlayFirstLevel { get; init; } = () => { };

    /// <summary>Called when the first screen is visible.</summary>
    public Action Done { get; init; } = () => { };

    /// <summary>The first frame shows a thumbnail of the place, which fades out when the place itself is drawn. The place and the logo have the same
    /// position as on the home screen, into which the splash fades.</summary>
    protected override void OnCreate()
    {
        shield = StateManager.I.EnableShield();
        Game.Find<Window>()?.PreloadNow(thumbnail.Picture);
        placeAnimation = Run(ShowPlace());
    }

    protected override void OnStart() => Run(Start());

    protected override void OnDestroy() => shield?.Dispose();

    IEnumerator<Wait> ShowPlace()
    {
        var art = Game.Find<Window>()?.Preload(Places.I.Home.Pictures);
        yield return Wait.Until(() => art is not { IsDone: false });
        Insert(0, new PlaceView(Places.I.Home, hasAnimal: false));
        yield return thumbnail.FadeTo(0, FocusTime);
        thumbnail.Destroy();
    }

    IEnumerator<Wait> Start()
    {
        if (Storage.I.LostPath is { } lost)
        {
            yield return Wait.Seconds(1);
            yield return Wait.For(ShowNotice(onConfirmed => FailureCard.ForLostProgress(lost, onConfirmed)));
        }
        GameData.InstallDate();
        var isFirst = GameData.IsFirstSplash();
        if (isFirst)
        {
            yield return Wait.Until(() => placeAnimation is not { IsRunning: true });
            yield return Wait.For(ShowNotice(onConfirmed => new TermsPanel(onConfirmed)));
        }
        GameData.FirstSplash();

        yield return Wait.Seconds(0.1f);
        Game.Persistent.Add(new GameManager());
        var load = Game.Load(main, isHeld: true);
        yield return Wait.Seconds(isFirst ? 0.5f : 1.5f);

        var isInLevel = GameData.StartsInLevel;
        yield return Wait.For(WaitForFirstScreen(load, isInLevel ? "Game" : "Home"));

        try
        {
            GameData.EnterSession();
            if (isInLevel)
            {
                PlayFirstLevel();
                yield return Wait.For(CoverWithPetals());
            }
            else
            {
                yield return Wait.Seconds(1.5f);
                StateManager.I.ShowFirst("Home", callsOnEnter: true);
            }
            Game.Scope.After(0.2f, () => IAds.I?.ShowBannerOnEnter());
            shield?.Dispose();
            Done();
            if (!isInLevel) yield return Wait.For(FadeIntoHome());
        }
        finally
        {
            // Remove the splash screen even after an exception, because it would block the first screen.
            Destroy();
        }
    }

    /// <summary>Closes the petals, which then open in the level. A fade would mix two different places.</summary>
    IEnumerator<Wait> CoverWithPetals()
    {
        var isCovered = false;
        Layer = Layers.Transition - 1;
        StateManager.I.Transition!.Play(() => isCovered = true);
        yield return Wait.Until(() => isCovered);
    }

    /// <summary>The home screen shows the same place and logo, so only its controls fade in: a place that fades is pale, because each of its layers
    /// becomes transparent. Its foreground moves above the banner meanwhile.</summary>
    IEnumerator<Wait> FadeIntoHome()
    {
        var home = StateManager.I.CurrentState;
        var place = home?.Find<PlaceView>();
        Find<PlaceView>()?.Destroy();
        if (home?.Find<SafeArea>() is { } controls)
        {
            controls.Alpha = 0;
            controls.FadeTo(1, LeaveTime);
        }
        Scope.Change(0, 1, LeaveTime, share => place?.BottomMargin = share * SafeArea.Bottom);
        yield return foreground.FadeTo(0, LeaveTime);
    }

    /// <summary>Waits for the first screen. After an error, the player can try again.</summary>
    IEnumerator<Wait> WaitForFirstScreen(SceneLoad load, string firstScreen)
    {
        while (true)
        {
            yield return Wait.Until(() => load.Progress >= 0.9f || load.Error is not null);
            var end = Game.Clock.Game + MaxWaitForSettings;
            yield return Wait.Until(() => !MustWaitForConsent() && (FirebaseRemoteConfigMgr.IsFinish || Game.Clock.Game > end));
            load.IsHeld = false;
            yield return Wait.Until(() => load.IsDone || load.Error is not null);
            // Wait until the place is sharp before the splash screen fades into the first screen.
            yield return Wait.Until(() => placeAnimation is not { IsRunning: true });
            if (load.Error is null) StateManager.I.ShowFirst(firstScreen, callsOnEnter: false);
            if (StateManager.I.CurrentState is not null) yield break;
            yield return Wait.For(ShowNotice(onConfirmed => FailureCard.ForStartupError(onConfirmed)));
            load = Game.Load(main, isHeld: true);
        }
    }

    /// <summary>Shows a notice until the player confirms it. Only the logo remains visible meanwhile.</summary>
    IEnumerator<Wait> ShowNotice(Func<Action, Visual> build)
    {
        var isConfirmed = false;
        var notice = Add(build(() => isConfirmed = true));
        foreground.FadeTo(0, LeaveTime);
        yield return Wait.Until(() => isConfirmed);
        notice.FadeTo(0, LeaveTime).Then(() => notice.Destroy());
        foreground.FadeTo(1, LeaveTime);
    }
}
