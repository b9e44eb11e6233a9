using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The player's hearts, and when the next one has grown.</summary>
sealed class HeartCounter : Counter
{
    readonly Label count;

    public HeartCounter() : base("hearts/counter") =>
        Icon.Add(count = new("", Look.Mark with { Size = 46, Stroke = "#A8305C" }) { Anchor = Anchor.Fill, Y = -3 });

    protected override void OnStart()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    void Refresh() => (count.Text, Number.Text) = ($"{GameData.GetHeart()}", GameData.TimeToNextHeart());
}
