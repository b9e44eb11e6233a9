using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>The first thing a player sees. It gets everything ready behind it and goes when the first screen stands.</summary>
public sealed class Splash : Canvas
{
    const float LongestWaitForSettings = 4;
    const float FocusTime = 0.5f, LeaveTime = 0.4f;

    readonly Scene main;
    readonly Image thumbnail, logo;
    readonly Box words;
    IDisposable? shield;
    Routine? garden;

    /// <param name="main">Everything that is seen after the splash.</param>
    public Splash(Scene main) : base("Splash")
    {
        this.main = main;
        Layer = Layers.Splash;
        Children =
        [
            thumbnail = new Skin("logo") { Picture = Places.I.Home.Thumbnail },
            logo = new(SpecialThemeManager.I.CurrentTheme?.Logo ?? "logo") { Y = 270, Size = new(840, 333) },
            words = new("words")
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new Spinner { Y = 1728, Size = new(96, 96) },
                    new Label(new QuoteData(Content.Text("quotes")).GetQuote(), Look.Mark) { Y = 1836, Width = 940, Wraps = true },
                ],
            },
        ];
    }

    /// <summary>Whether the player is still being asked for consent. Asked once a frame.</summary>
    public Func<bool> MustWaitForConsent { get; init; } = () => false;

    /// <summary>Begins the level in which some players start.</summary>
    public Action PlayFirstLevel { get; init; } = () => { };

    /// <summary>The first screen is seen.</summary>
    public Action Done { get; init; } = () => { };

    /// <summary>The first frame shows a thumbnail of the place, which fades out when the place itself is drawn. The place and the logo have the same
    /// position as on the home screen, into which the splash fades.</summary>
    protected override void OnCreate()
    {
        shield = StateManager.I.EnableShield();
        Game.Find<Window>()?.PrepareNow(thumbnail.Picture);
        garden = Run(ShowPlace());
    }

    protected override void OnStart() => Run(Start());

    protected override void OnDestroy() => shield?.Dispose();

    IEnumerator<Wait> ShowPlace()
    {
        var art = Game.Find<Window>()?.Prepare(Places.I.Home.Pictures);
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
            yield return Wait.For(Ask(answer => FailureCard.Lost(lost, answer)));
        }
        GameData.InstallDate();
        var isFirst = GameData.IsFirstSplash();
        if (isFirst)
        {
            yield return Wait.Until(() => garden is not { IsRunning: true });
            yield return Wait.For(Ask(answer => new TermsPanel(answer)));
        }
        GameData.FirstSplash();

        yield return Wait.Seconds(0.1f);
        Game.Lasting.Add(new GameManager());
        var load = Game.Load(main, held: true);
        yield return Wait.Seconds(isFirst ? 0.5f : 1.5f);

        var isInLevel = GameData.BeginsInLevel;
        yield return Wait.For(Finish(load, isInLevel ? "Game" : "Home"));

        try
        {
            GameData.EnterSession();
            if (isInLevel) PlayFirstLevel();
            yield return Wait.Seconds(1.5f);
            if (!isInLevel) StateManager.I.Begin("Home", enters: true);
            Game.Scope.After(0.2f, () => IAds.I?.ShowBannerOnEnter());
            shield?.Dispose();
            Done();
            // Home has the same name in the same place; a level has words of its own there.
            if (isInLevel)
            {
                logo.FadeTo(0, LeaveTime / 2);
                yield return words.FadeTo(0, LeaveTime / 2);
            }
            yield return this.FadeTo(0, LeaveTime);
        }
        finally
        {
            // Even when the first screen fails, the player can touch it.
            Destroy();
        }
    }

    /// <summary>Until the first screen stands. A failure is shown, and all is tried again when the player wants it.</summary>
    IEnumerator<Wait> Finish(SceneLoad load, string firstScreen)
    {
        while (true)
        {
            yield return Wait.Until(() => load.Progress >= 0.9f || load.Error is not null);
            var end = Game.Clock.Game + LongestWaitForSettings;
            yield return Wait.Until(() => !MustWaitForConsent() && (FirebaseRemoteConfigMgr.IsFinish || Game.Clock.Game > end));
            load.IsHeld = false;
            yield return Wait.Until(() => load.IsDone || load.Error is not null);
            // Until the garden has grown, one sees through it.
            yield return Wait.Until(() => garden is not { IsRunning: true });
            if (load.Error is null) StateManager.I.Begin(firstScreen, enters: false);
            if (StateManager.I.CurrentState is not null) yield break;
            yield return Wait.For(Ask(answer => FailureCard.Broken(answer)));
            load = Game.Load(main, held: true);
        }
    }

    /// <summary>Shows a notice until it is answered. Only the logo is visible meanwhile.</summary>
    IEnumerator<Wait> Ask(Func<Action, Visual> build)
    {
        var isAnswered = false;
        var notice = Add(build(() => isAnswered = true));
        words.FadeTo(0, LeaveTime);
        yield return Wait.Until(() => isAnswered);
        notice.FadeTo(0, LeaveTime).Then(() => notice.Destroy());
        words.FadeTo(1, LeaveTime);
    }
}
