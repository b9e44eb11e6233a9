using Trillium.Engine;

namespace Trillium.Tests;

public sealed class StateMachineTests
{
    readonly InputSimulator input = new(new Game());

    enum Sky { Day, Night, Storm }

    /// <summary>Alternates between a second of day and a second of night. If <see cref="IsStormy"/> is true, the day changes at once to a storm, the
    /// final state.</summary>
    sealed class Weather : AbstractStateMachine<Sky>
    {
        public List<string> Calls { get; } = [];
        public bool IsStormy { get; set; }

        protected override StateCase<Sky> GetCase(Sky state) => state switch
        {
            Sky.Day => new(RunState(state), new(StateTransitionType.Independent, () => IsStormy ? Sky.Storm : null), Sky.Night),
            Sky.Night => new(RunState(state), Sky.Day),
            _ => new(RunState(state)),
        };

        IEnumerator<Wait> RunState(Sky state)
        {
            Calls.Add($"{state}");
            try
            {
                yield return Wait.Seconds(1);
            }
            finally
            {
                Calls.Add("over");
            }
        }
    }

    [Fact]
    public void State_changes_when_it_ends_or_when_an_independent_transition_applies()
    {
        var weather = Game.Current.Root.Add(new Weather());
        input.Wait(2.5f);
        Assert.Equal("Day over Night over Day", string.Join(' ', weather.Calls));
        weather.IsStormy = true;
        input.Wait(3);
        Assert.Equal((Sky.Storm, "over Storm over"), (weather.CurrentState, string.Join(' ', weather.Calls.TakeLast(3))));
    }

    [Fact]
    public void Reactivated_state_machine_restarts_its_current_state()
    {
        var weather = Game.Current.Root.Add(new Weather());
        input.Wait(1.5f);
        weather.Active = false;
        input.Wait(5);
        Assert.Equal(Sky.Night, weather.CurrentState);
        weather.Active = true;
        input.Wait(0.9f);
        Assert.Equal("Day over Night over Night", string.Join(' ', weather.Calls));
    }
}
