using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Separates the top of a ranking from the places further down.</summary>
sealed class GapRow : ListRow<RankingRow>
{
    readonly Label label;

    public GapRow()
    {
        (Anchor, Size) = (Anchor.FillTop, new(0, 84));
        Children = [label = new("", Look.OutlinedText with { Size = 36 }) { Anchor = Anchor.Center, Y = -6 }];
    }

    protected override void Show(RankingRow row) => label.Text = $"TOP {row.Place}";
}
