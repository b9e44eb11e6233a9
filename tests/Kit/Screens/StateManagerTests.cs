using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class StateManagerTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly StateManager screens;
    readonly List<string> calls = [];

    sealed class RecordingScreen(List<string> calls) : GameState
    {
        public override void OnEnter(bool isAnimated)
        {
            calls.Add($"{Name} enters");
            base.OnEnter(isAnimated);
        }

        public override void OnExit(bool isAnimated)
        {
            calls.Add($"{Name} leaves");
            base.OnExit(isAnimated);
        }

        public override void OnKeyBack() => calls.Add($"{Name} back");
    }

    sealed class RecordingPopUp(List<string> calls) : PopUp
    {
        public override void OnEnter(bool isAnimated)
        {
            calls.Add($"{Name} enters");
            base.OnEnter(isAnimated);
        }

        public override void OnExit(bool isAnimated)
        {
            calls.Add($"{Name} leaves");
            base.OnExit(isAnimated);
        }

        public override void OnAppearAfterDismissHigherState() => calls.Add($"{Name} appears");
        public override void OnKeyBack() => calls.Add($"{Name} back");
    }

    /// <summary>Blocks all input for two seconds.</summary>
    sealed class BlockingPopUp : PopUp
    {
        public override void OnEnter(bool isAnimated)
        {
            base.OnEnter(isAnimated);
            var shield = StateManager.I.EnableShield();
            Scope.After(2, shield.Dispose);
        }
    }

    sealed class FailingPopUp : PopUp
    {
        public override void OnEnter(bool isAnimated) => throw new InvalidOperationException("broken");
    }

    public StateManagerTests()
    {
        input = new(game);
        screens = game.Persistent.Add(new StateManager());
        foreach (var name in new[] { "Home", "Game" }) screens.AddState(name, () => new RecordingScreen(calls));
        foreach (var name in new[] { "A", "B", "C" }) screens.AddPopUp(name, () => new RecordingPopUp(calls));
        screens.AddPopUp("Busy", () => new BlockingPopUp());
        screens.AddPopUp("Broken", () => new FailingPopUp());
        screens.ShowFirst("Home", callsOnEnter: true);
        input.Wait();
        calls.Clear();
    }

    string OpenPopupNames => string.Join(" ", screens.ShowingPopups.Select(popUp => popUp.Name));

    bool AcceptsInput => !game.Pointers.HitTest(new Vector2(5, 5))?.Name.Equals("Shield") ?? true;

    sealed class SilencingPopUp : PopUp
    {
        public override bool PausesMusic => true;
    }

    [Fact]
    public void Popup_and_shield_also_cover_the_parts_of_the_window_outside_the_canvas()
    {
        var clickCount = 0;
        var control = game.Root.Add(new Canvas()).Add(new Control { Position = new(540, 2100), Size = new(200, 100), OnClick = () => clickCount++ });
        input.Tap(control);
        Assert.Equal(1, clickCount);
        var popUp = screens.Open(new RecordingPopUp(calls));
        input.Wait();
        input.Tap(control);
        Assert.True(screens.IsInputBlocked);
        input.Wait(1);
        Assert.False(screens.IsInputBlocked);
        input.Tap(control);
        Assert.Equal(1, clickCount);
        popUp.Close();
        input.Wait(1);
        input.Tap(control);
        Assert.Equal(2, clickCount);
    }

    [Fact]
    public void Home_screen_stays_visible_until_petals_cover_it_before_a_level()
    {
        var home = screens.CurrentState!;
        screens.Transition = game.Persistent.Add(new PetalTransition { Layer = Layers.Transition });
        screens.LoadState("Game", withTransition: true);
        input.Wait(PetalTransition.CoverTime - 0.05f);
        Assert.True(home is { Visible: true, Alpha: 1 });
        input.Wait(0.1f);
        Assert.False(home.Visible);
    }

    [Fact]
    public void Music_is_paused_while_a_popup_that_silences_it_is_open()
    {
        var silencingPopup = screens.Open(new SilencingPopUp());
        var otherPopup = screens.Open(new RecordingPopUp(calls));
        Assert.True(Sounds.I.Music.IsPaused);
        otherPopup.Close();
        input.Wait(1);
        Assert.True(Sounds.I.Music.IsPaused);
        silencingPopup.Close();
        Assert.False(Sounds.I.Music.IsPaused);
    }

    [Fact]
    public void Popup_opened_while_another_one_closes_is_notified_once_the_other_has_closed()
    {
        screens.LoadPopup("A");
        input.Wait(1);
        calls.Clear();
        screens.ExitPopUp();
        screens.LoadPopup("B");
        input.Wait(1);
        Assert.Equal(["A leaves", "B enters", "B appears"], calls);
        Assert.Equal("B", OpenPopupNames);
        Assert.True(AcceptsInput);
    }

    [Fact]
    public void Background_stays_blurred_between_one_popup_and_the_next()
    {
        screens.LoadPopup("A");
        input.Wait(1);
        screens.ExitPopUp();
        screens.LoadPopup("B");
        for (var frame = 0; frame < 30; frame++)
        {
            input.Wait();
            Assert.Equal(1, GetBackgroundAlpha());
        }
        screens.ExitPopUp();
        input.Wait(1);
        Assert.Equal(0, GetBackgroundAlpha());

        float GetBackgroundAlpha() => game.Root.FindAll<Canvas>().Where(canvas => canvas.Name == "shade").Max(shade => shade.Alpha);
    }

    [Fact]
    public void Popup_can_be_closed_below_another_one()
    {
        var a = screens.LoadPopup("A")!;
        input.Wait(1);
        screens.LoadPopup("B");
        a.Close();
        Assert.Same(a, screens.ShowingPopups[0]);
        input.Wait(1);
        Assert.Equal(("B", false), (OpenPopupNames, a.IsAlive));

        screens.LoadPopup("A");
        screens.ExitPopUpAll();
        screens.LoadPopup("C");
        input.Wait(1);
        Assert.Equal("C", OpenPopupNames);
        Assert.True(AcceptsInput);
    }

    [Fact]
    public void Random_calls_leave_screens_and_popups_in_a_consistent_state()
    {
        var random = new Random(5);
        string[] popupNames = ["A", "B", "C"];
        for (var round = 0; round < 400; round++)
        {
            List<string> doneActions = [];
            for (var remainingCalls = random.Next(1, 9); remainingCalls > 0; remainingCalls--)
            {
                var name = random.GetItems(popupNames, 1)[0];
                var (actionName, call) = random.Next(8) switch
                {
                    0 => ("close", screens.ExitPopUp),
                    1 => ("close all", screens.ExitPopUpAll),
                    2 => ($"hide {name}", () => screens.ShowingPopups.LastOrDefault(popUp => popUp.Name == name)?.Close()),
                    3 => ("to Game", () => screens.LoadState("Game")),
                    4 => ("to Home", () => screens.LoadState("Home")),
                    _ => ($"open {name}", (Action)(() => screens.LoadPopup(name))),
                };
                doneActions.Add(actionName);
                call();
                if (random.Next(3) == 0) continue;
                var frameCount = random.Next(1, 25);
                doneActions.Add($"{frameCount} frames");
                input.Wait(frameCount * InputSimulator.FrameSeconds);
            }
            input.Wait(1);

            var openPopups = screens.ShowingPopups;
            var isConsistent = AcceptsInput && !screens.IsBusy
                && screens.Children.OfType<PopUp>().SequenceEqual(openPopups)
                && openPopups.Select(popUp => popUp.Name).Distinct().Count() == openPopups.Count
                && openPopups.All(popUp => popUp is { AcceptsInput: true, Alpha: 1 })
                && screens.CurrentState is { Visible: true, AcceptsInput: true, Alpha: 1 }
                && !screens.FindStateByName(screens.CurrentStateName == "Home" ? "Game" : "Home")!.Visible;
            Assert.True(isConsistent, $"round {round}: [{OpenPopupNames}] on {screens.CurrentStateName} after {string.Join(", ", doneActions)}");
        }
    }

    [Fact]
    public void Input_stays_blocked_until_the_last_shield_is_removed()
    {
        screens.LoadPopup("Busy");
        input.Wait(1.5f);
        Assert.False(AcceptsInput);
        input.Wait(1);
        Assert.True(AcceptsInput);
    }

    [Fact]
    public void Back_key_reaches_only_the_topmost_popup_and_is_ignored_during_animations()
    {
        input.Press(Key.Back);
        screens.LoadPopup("A");
        input.Press(Key.Back);
        input.Wait(1);
        screens.LoadPopup("B");
        input.Wait(1);
        input.Press(Key.Back);
        Assert.Equal(["Home back", "A enters", "B enters", "B back"], calls);
    }

    [Fact]
    public void Back_key_pressed_twice_closes_a_popup_or_reaches_the_screen_below_only_once()
    {
        screens.Open(new SilencingPopUp());
        input.Wait(1);
        input.Press(Key.Back);
        input.Wait(0.2f);
        input.Press(Key.Back);
        Assert.Empty(calls);
        input.Wait(0.7f);
        input.Press(Key.Back);
        input.Press(Key.Back);
        Assert.Equal(["Home back"], calls);
    }

    [Fact]
    public void Unknown_or_failing_screen_does_not_block_input()
    {
        List<string> lines = [];
        using var _ = Log.Capture(lines.Add);
        screens.LoadPopup("Nowhere");
        screens.LoadState("Nowhere");
        screens.LoadPopup("Broken");
        input.Wait(2);
        Assert.True(AcceptsInput);
        Assert.False(screens.IsBusy);
        Assert.Equal("", OpenPopupNames);
        Assert.Equal(3, lines.Count(line => line.Contains("Nowhere") || line.Contains("Broken")));
    }

    [Fact]
    public void Only_one_change_of_the_screen_runs_at_a_time()
    {
        screens.LoadState("Game");
        screens.LoadState("Home");
        Assert.True(screens.IsBusy);
        input.Wait(1);
        Assert.Equal("Game", screens.CurrentStateName);
        Assert.Equal(["Home leaves", "Game enters"], calls.Order().Reverse());
    }
}
