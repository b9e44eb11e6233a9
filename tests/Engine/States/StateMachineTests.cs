using Trillium.Engine;

namespace Trillium.Tests;

public sealed class StateMachineTests
{
    readonly Hand hand = new(new Game());

    enum Sky { Day, Night, Storm }

    /// <summary>A second of day, then a second of night; a storm comes at any time and stays.</summary>
    sealed class Weather : AbstractStateMachine<Sky>
    {
        public List<string> Seen { get; } = [];
        public bool IsStormy { get; set; }

        protected override StateCase<Sky> CaseOf(Sky state) => state switch
        {
            Sky.Day => new(Last(state), new(StateTransitionType.Independent, () => IsStormy ? Sky.Storm : null), Sky.Night),
            Sky.Night => new(Last(state), Sky.Day),
            _ => new(Last(state)),
        };

        IEnumerator<Wait> Last(Sky state)
        {
            Seen.Add($"{state}");
            try
            {
                yield return Wait.Seconds(1);
            }
            finally
            {
                Seen.Add("over");
            }
        }
    }

    [Fact]
    public void A_state_leads_on_when_it_is_done_or_at_once_when_a_way_opens()
    {
        var weather = Game.Current.Root.Add(new Weather());
        hand.Wait(2.5f);
        Assert.Equal("Day over Night over Day", string.Join(' ', weather.Seen));
        weather.IsStormy = true;
        hand.Wait(3);
        Assert.Equal((Sky.Storm, "over Storm over"), (weather.CurrentState, string.Join(' ', weather.Seen.TakeLast(3))));
    }

    [Fact]
    public void Switched_off_it_stands_still_and_then_begins_its_state_anew()
    {
        var weather = Game.Current.Root.Add(new Weather());
        hand.Wait(1.5f);
        weather.Active = false;
        hand.Wait(5);
        Assert.Equal(Sky.Night, weather.CurrentState);
        weather.Active = true;
        hand.Wait(0.9f);
        Assert.Equal("Day over Night over Night", string.Join(' ', weather.Seen));
    }
}
