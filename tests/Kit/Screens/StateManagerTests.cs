using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class StateManagerTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly StateManager screens;
    readonly List<string> calls = [];

    sealed class Screen(List<string> calls) : GameState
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

    sealed class Told(List<string> calls) : PopUp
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

    /// <summary>Locks the fingers out for as long as it has something to show.</summary>
    sealed class Busy : PopUp
    {
        public override void OnEnter(bool isAnimated)
        {
            base.OnEnter(isAnimated);
            var shield = StateManager.I.EnableShield();
            Scope.After(2, shield.Dispose);
        }
    }

    sealed class Broken : PopUp
    {
        public override void OnEnter(bool isAnimated) => throw new InvalidOperationException("broken");
    }

    public StateManagerTests()
    {
        hand = new(game);
        screens = game.Lasting.Add(new StateManager());
        foreach (var name in new[] { "Home", "Game" }) screens.AddState(name, () => new Screen(calls));
        foreach (var name in new[] { "A", "B", "C" }) screens.AddPopUp(name, () => new Told(calls));
        screens.AddPopUp("Busy", () => new Busy());
        screens.AddPopUp("Broken", () => new Broken());
        screens.Begin("Home", enters: true);
        hand.Wait();
        calls.Clear();
    }

    string Stack => string.Join(" ", screens.ShowingPopups.Select(popUp => popUp.Name));

    bool IsOpen => !game.Pointers.At(new Vector2(5, 5))?.Name.Equals("Shield") ?? true;

    sealed class Solemn : PopUp
    {
        public override bool SilencesMusic => true;
    }

    [Fact]
    public void The_music_rests_while_a_popup_that_asks_for_it_is_open()
    {
        var solemn = screens.Open(new Solemn());
        var other = screens.Open(new Told(calls));
        Assert.True(Sounds.I.Music.IsPaused);
        other.Close();
        hand.Wait(1);
        Assert.True(Sounds.I.Music.IsPaused);
        solemn.Close();
        Assert.False(Sounds.I.Music.IsPaused);
    }

    [Fact]
    public void Closing_one_and_opening_the_next_in_one_breath_tells_the_next_when_the_first_is_gone()
    {
        screens.LoadPopup("A");
        hand.Wait(1);
        calls.Clear();
        screens.ExitPopUp();
        screens.LoadPopup("B");
        hand.Wait(1);
        Assert.Equal(["A leaves", "B enters", "B appears"], calls);
        Assert.Equal("B", Stack);
        Assert.True(IsOpen);
    }

    [Fact]
    public void Nothing_flashes_up_between_one_popup_and_the_next()
    {
        screens.LoadPopup("A");
        hand.Wait(1);
        screens.ExitPopUp();
        screens.LoadPopup("B");
        for (var frame = 0; frame < 30; frame++)
        {
            hand.Wait();
            Assert.Equal(1, Darkness());
        }
        screens.ExitPopUp();
        hand.Wait(1);
        Assert.Equal(0, Darkness());

        float Darkness() => game.Root.FindAll<Canvas>().Where(canvas => canvas.Name == "shade").Max(dusk => dusk.Alpha);
    }

    [Fact]
    public void A_popup_closes_itself_whatever_opened_over_it_meanwhile()
    {
        var a = screens.LoadPopup("A")!;
        hand.Wait(1);
        screens.LoadPopup("B");
        a.Close();
        Assert.Same(a, screens.ShowingPopups[0]);
        hand.Wait(1);
        Assert.Equal(("B", false), (Stack, a.IsAlive));

        screens.LoadPopup("A");
        screens.ExitPopUpAll();
        screens.LoadPopup("C");
        hand.Wait(1);
        Assert.Equal("C", Stack);
        Assert.True(IsOpen);
    }

    [Fact]
    public void Whatever_is_called_at_whatever_moment_the_screens_come_to_rest_in_order()
    {
        var random = new Random(5);
        string[] popUps = ["A", "B", "C"];
        for (var round = 0; round < 400; round++)
        {
            List<string> done = [];
            for (var calls = random.Next(1, 9); calls > 0; calls--)
            {
                var name = random.GetItems(popUps, 1)[0];
                var (what, call) = random.Next(8) switch
                {
                    0 => ("close", screens.ExitPopUp),
                    1 => ("close all", screens.ExitPopUpAll),
                    2 => ($"hide {name}", () => screens.ShowingPopups.LastOrDefault(popUp => popUp.Name == name)?.Close()),
                    3 => ("to Game", () => screens.LoadState("Game")),
                    4 => ("to Home", () => screens.LoadState("Home")),
                    _ => ($"open {name}", (Action)(() => screens.LoadPopup(name))),
                };
                done.Add(what);
                call();
                if (random.Next(3) == 0) continue;
                var frames = random.Next(1, 25);
                done.Add($"{frames} frames");
                hand.Wait(frames * Hand.Frame);
            }
            hand.Wait(1);

            var open = screens.ShowingPopups;
            var isRight = IsOpen && !screens.IsBusy
                && screens.Children.OfType<PopUp>().SequenceEqual(open)
                && open.Select(popUp => popUp.Name).Distinct().Count() == open.Count
                && open.All(popUp => popUp is { TakesInput: true, Alpha: 1 })
                && screens.CurrentState is { Visible: true, TakesInput: true, Alpha: 1 }
                && !screens.FindStateByName(screens.CurrentStateName == "Home" ? "Game" : "Home")!.Visible;
            Assert.True(isRight, $"round {round}: [{Stack}] on {screens.CurrentStateName} after {string.Join(", ", done)}");
        }
    }

    [Fact]
    public void Nobody_lets_fingers_in_before_the_last_one_who_locked_them_out()
    {
        screens.LoadPopup("Busy");
        hand.Wait(1.5f);
        Assert.False(IsOpen);
        hand.Wait(1);
        Assert.True(IsOpen);
    }

    [Fact]
    public void The_back_key_goes_to_the_uppermost_alone_and_waits_while_anything_moves()
    {
        hand.Press(Key.Back);
        screens.LoadPopup("A");
        hand.Press(Key.Back);
        hand.Wait(1);
        screens.LoadPopup("B");
        hand.Wait(1);
        hand.Press(Key.Back);
        Assert.Equal(["Home back", "A enters", "B enters", "B back"], calls);
    }

    [Fact]
    public void A_screen_nobody_knows_or_that_breaks_never_keeps_the_fingers_out()
    {
        List<string> lines = [];
        using var _ = Log.Listen(lines.Add);
        screens.LoadPopup("Nowhere");
        screens.LoadState("Nowhere");
        screens.LoadPopup("Broken");
        hand.Wait(2);
        Assert.True(IsOpen);
        Assert.False(screens.IsBusy);
        Assert.Equal("", Stack);
        Assert.Equal(3, lines.Count(line => line.Contains("Nowhere") || line.Contains("Broken")));
    }

    [Fact]
    public void Only_one_switch_runs_at_a_time()
    {
        screens.LoadState("Game");
        screens.LoadState("Home");
        Assert.True(screens.IsBusy);
        hand.Wait(1);
        Assert.Equal("Game", screens.CurrentStateName);
        Assert.Equal(["Home leaves", "Game enters"], calls.Order().Reverse());
    }
}
