using System.Numerics;
using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>A device on which somebody plays the complete game at random.</summary>
sealed class MonkeyDevice : SimulatedDevice
{
    const int MaxTilesPerStep = 12;

    /// <summary>Maximum time between the halves of a double click, in seconds.</summary>
    const float MaxDoubleClickTime = 0.4f;

    /// <summary>Maximum time until the game notices that it is online again.</summary>
    static readonly TimeSpan maxReconnectTime = TimeSpan.FromMinutes(1);

    static readonly string[] texts = ["Anna", "Roses", "CONFIRM", "Hello, friends!", "x", "  ", "<b>1,000</b>", "😀🌷", new('w', 300)];

    readonly Random random;
    DateTime onlineSince;
    bool isNew = true;

    public MonkeyDevice(string person, int level, Random random, ManualClock clock, CloudHost host, TestIdentityProvider identityProvider)
        : base(random, new(clock), host, settings: null, identityProvider, level) => (Person, this.random) = (person, random);

    public string Person { get; }
    public MonkeyRules Rules { get; } = new();

    /// <summary>Called after each frame in which the player uses this device.</summary>
    public required Action<double> FrameEnded { get; init; }

    /// <summary>Whether the cloud has been reachable for a while.</summary>
    public bool IsOnline => World.IsReachable && Clock.UtcNow - onlineSince > maxReconnectTime;

    /// <summary>Whether there is anything to click.</summary>
    public static bool AcceptsInput => FindTile() is not null || FindControls().Any();

    /// <summary>Name of the topmost screen; at home also of the page.</summary>
    public static string ScreenName => MonkeyRules.TopScreen is StateHome home ? $"Home/{home.Pages.Current}" : MonkeyRules.TopScreen.Name;

    /// <summary>Does something random, and returns a description.</summary>
    public string Act()
    {
        Rules.BeginStep();
        // In a level, mostly play on.
        if (random.Next(12) > 0 && TakeTiles() is { } taken) return taken;
        switch (random.Next(100))
        {
            case < 2 when World.IsReachable:
                SetOnline(false);
                return "goes offline";
            case < 10 when !World.IsReachable:
                SetOnline(true);
                return "is online again";
            case < 12:
                Input.Press(Key.Back);
                return "presses Escape";
            case < 14:
                // This clicks a control on which it begins and ends.
                var start = ChoosePoint();
                var dragged = Press(start);
                Input.MoveAndRelease(start, ChoosePoint());
                return $"drags {GetName(dragged)}";
            case < 16:
                Input.Scroll(ChoosePoint(), random.Next(-5, 6));
                return "turns the mouse wheel";
            case < 22 when MonkeyRules.TopScreen is StateHome { Pages: var pages }:
                return Click(pages.GetTab((TabType)random.Next(5)));
            case < 60 when Game.Focus is not null:
                var text = texts[random.Next(texts.Length)];
                Input.Type(text);
                if (random.Next(2) == 0) return $"types \"{text}\"";
                Input.Press(Key.Enter);
                return $"types \"{text}\" and presses Enter";
        }
        Control[] controls = [.. FindControls()];
        return controls.Length == 0 ? "waits" : Click(controls[random.Next(controls.Length)]);
    }

    /// <summary>Lets the game crash, or closes it for some hours, and starts it again. Returns a description.</summary>
    public string Restart()
    {
        Rules.BeginStep();
        if (random.Next(2) == 0)
        {
            Rules.EndSession(isCrash: true);
            Crash();
            return "crashes and starts again";
        }
        Close();
        Rules.EndSession(isCrash: false);
        var hours = random.Next(1, random.Next(2) == 0 ? 10 : 100);
        Clock.Advance(TimeSpan.FromHours(hours));
        Do(() => { });
        return $"is closed, and starts again after {hours} hours";
    }

    /// <summary>Call this after the computer has slept. If the cloud could not be reached before, the game needs some time to notice that it
    /// can.</summary>
    public void OnWokenUp() => onlineSince = Clock.UtcNow;

    /// <summary>Runs a frame while the player uses another device.</summary>
    public void RunIdleFrame(double seconds)
    {
        var usedGame = Game.Current;
        Game.Current = Game;
        Game.Step(seconds);
        Rules.OnFrame();
        Game.Current = usedGame;
    }

    protected override void RunFrame(double seconds, FrameInput input)
    {
        base.RunFrame(seconds, input);
        Rules.OnFrame();
        FrameEnded(seconds);
    }

    protected override void ShowFirstScreen()
    {
        Cloud.IsOffline = !World.IsReachable;
        Game.Get<LocalAdNetwork>().SimulatedViewer = () => random.Next(4) > 0;
        if (isNew)
        {
            Stock.Coins.Set(random.Next(1000, 5000));
            // Who has none left can buy some.
            foreach (var booster in BoosterType.AllBoosters) booster.Stock.Set(random.Next(3));
        }
        isNew = false;
        Rules.BeginSession();
        Game.Persistent.Add(new GameManager());
        FirstScreen.Show();
    }

    /// <summary>Returns all controls that can be clicked. Tiles are none.</summary>
    static IEnumerable<Control> FindControls() => Game.Current.Root.FindAll<Control>().Where(control =>
        control.IsActive && control.IsClickable && Game.Current.Pointers.HitTest(control.CanvasArea.Center) == control);

    /// <summary>Returns the point of a tile or piece that can be taken; null for none. Prefers those that match others, to win some levels.</summary>
    static Vector2? FindTile()
    {
        if (StateManager.I is not { IsPopUpShowing: false, IsInputBlocked: false, CurrentStateName: "Game" }) return null;
        if (Gameplay.I.Mode is TableController { Level: { } table })
            return table is { IsUndecided: true, IsBusy: false } ? new TablePlayer(table).Choose() : null;
        if (GameController.I.Level is not { IsBusy: false, SubmitIsAllowed: true } level) return null;
        var docked = level.Dock.GetInBoxTiles().ToList();
        return level.FreeTiles.MaxBy(tile => docked.Count(tile.IsSameType))?.CanvasArea.Center;
    }

    static string GetName(Control? control) =>
        control is null ? "nothing" : $"\"{(control is PushButton { Text.Length: > 0 } button ? button.Text : control.Name)}\"";

    void SetOnline(bool isOnline)
    {
        (World.IsReachable, Cloud.IsOffline, onlineSince) = (isOnline, !isOnline, Clock.UtcNow);
    }

    Vector2 ChoosePoint() => Canvas.DesignSize * new Vector2(random.NextSingle(), random.NextSingle());

    string? TakeTiles()
    {
        var count = 0;
        while (count < MaxTilesPerStep && Rules.FindWrongTile() is null && FindTile() is { } point)
        {
            Input.Tap(point);
            Input.Wait(random.NextSingle() * 0.3f);
            count++;
        }
        return count == 0 ? null : $"takes {count} tiles";
    }

    /// <summary>Clicks a control, or whatever covers it by now. Sometimes clicks twice.</summary>
    string Click(Control target)
    {
        var point = target.CanvasArea.Center;
        var (name, first) = Click(point);
        if (random.Next(6) > 0) return $"clicks {name}";
        Input.Wait(random.NextSingle() * MaxDoubleClickTime);
        var (_, second) = Click(point);
        if (first is not null && second is not null) Rules.OnDoubleClick(first, second);
        return $"double-clicks {name}";
    }

    /// <summary>Returns the name of the pressed control, and the control itself if it was clicked.</summary>
    (string Name, Control? Clicked) Click(Vector2 point)
    {
        var pressed = Press(point);
        var (name, isClicked) = (GetName(pressed), false);
        void OnClicked() => isClicked = true;
        // Without another handler, a click has no effect.
        if (pressed is { IsClickable: true }) pressed.Clicked += OnClicked;
        Input.Send(point, FingerPhase.Ended);
        pressed?.Clicked -= OnClicked;
        return (name, isClicked ? pressed : null);
    }

    /// <summary>Presses the mouse button. Returns the control that reacts.</summary>
    Control? Press(Vector2 point)
    {
        var topScreen = MonkeyRules.TopScreen;
        Input.Send(point, FingerPhase.Began);
        var pressed = Game.Pointers.Touches is [{ Control: { IsPressed: true } control }, ..] ? control : null;
        Rules.OnPress(pressed, topScreen);
        return pressed;
    }
}
