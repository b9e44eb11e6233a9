using Trillium.Engine;
using Trillium.Events;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>The settings of a road, and the way along it.</summary>
public sealed class PassPlanTests : IDisposable
{
    readonly List<string> warnings = [];
    readonly IDisposable listening;

    public PassPlanTests()
    {
        _ = new Game();
        listening = Log.Listen(warnings.Add);
    }

    public void Dispose() => listening.Dispose();

    /// <param name="points">The members of each check point.</param>
    static MissionPassEventConfig? Read(params string[] points) => ConfigLoader.Parse<MissionPassEventConfig>($$"""
        { "enable": true, "startDate": "2024-05-01", "loop": { "type": "month", "value": 1, "delay": 0 }, "levelRequired": 10,
          "checkpoints": [ {{string.Join(", ", points.Select(point => $"{{ \"checkpoint\": {{ {point} }} }}"))}} ] }
        """, "pass", EventsJson.Default);

    [Theory]
    [InlineData(0, 1, 0, 5)]
    [InlineData(4, 1, 4, 5)]
    // Both of its missions have to be done, and the one after it asks for nothing.
    [InlineData(5, 3, 0, 4)]
    [InlineData(8, 3, 3, 4)]
    [InlineData(9, 4, 0, 0)]
    [InlineData(30, 4, 0, 0)]
    public void Steps_lead_along_the_road(int steps, int index, int current, int target)
    {
        var plan = Read(""" "missions": ["L,0"] """, """ "missions": ["L,2", "L,3"] """, """ "missions": ["L,0"] """, """ "missions": ["L,4"] """)!.Plan;
        Assert.Equal((null, 9, new RoadPosition(index, current, target)), (plan.Fault, plan.Length, plan.PositionAfter(steps)));
    }

    [Theory]
    [InlineData("")]
    [InlineData(""" "missions": [] """)]
    [InlineData(""" "missions": [null] """)]
    [InlineData(""" "missions": ["L,0"] """)]
    [InlineData(""" "missions": ["X,5"] """)]
    [InlineData(""" "missions": ["L,-5"] """)]
    [InlineData(""" "missions": ["L,5,apple"] """)]
    [InlineData(""" "missions": ["C,5,apple"] """)]
    [InlineData(""" "missions": ["L,99999999999"] """)]
    [InlineData(""" "missions": ["L,99999", "L,99999"] """)]
    [InlineData(""" "missions": ["L,5"], "free": [] """)]
    [InlineData(""" "missions": ["L,5"], "free": ["C"] """)]
    [InlineData(""" "missions": ["L,5"], "free": [null] """)]
    [InlineData(""" "missions": ["L,5"], "vip": ["C, 5"] """)]
    [InlineData(""" "missions": ["L,5"], "vip": "C,5" """)]
    public void What_cannot_be_walked_is_no_road(string point) => Assert.False(Read(point) is { IsValid: true });

    [Fact]
    public void Rewards_that_nobody_knows_yet_are_left_out()
    {
        var plan = Read(""" "missions": ["L,5"], "free": ["gold,3"], "vip": ["C,20", "gold,3", "C,30"] """)!.Plan;
        Assert.Null(plan.Fault);
        Assert.Empty(plan.CheckPoints[0].Free);
        Assert.Equal(["+50"], plan.CheckPoints[0].Vip.Select(reward => reward.Amount));
        Assert.Equal(2, warnings.Count);
    }
}
