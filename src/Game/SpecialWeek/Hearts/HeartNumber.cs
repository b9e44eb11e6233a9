using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The player's number of hearts, on the picture of a heart.</summary>
sealed class HeartNumber : Label
{
    public HeartNumber() : base("", Look.OutlinedText with { Size = 46, Stroke = "#A8305C" }) => (Anchor, Y) = (Anchor.Fill, -3);

    protected override void OnStart()
    {
        Refresh();
        Scope.Every(1, Refresh);
    }

    void Refresh() => Text = GameData.HasUnlimitedHearts() ? "∞" : $"{GameData.GetHeart()}";
}
