using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>How many hearts the player has, written into the picture of one.</summary>
sealed class HeartCount : Label
{
    public HeartCount() : base("", Look.Mark with { Size = 46, Stroke = "#A8305C" }) => (Anchor, Y) = (Anchor.Fill, -3);

    protected override void OnStart()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    void Refresh() => Text = GameData.IsUnlimitHeartTime() ? "∞" : $"{GameData.GetHeart()}";
}
