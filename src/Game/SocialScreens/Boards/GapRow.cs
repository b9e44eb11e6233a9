using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Parts the best of a ranking from those around the player.</summary>
sealed class GapRow : ListRow<RankingRow>
{
    readonly Label words;

    public GapRow()
    {
        (Anchor, Size) = (Anchor.FillTop, new(0, 84));
        Children = [words = new("", Look.Mark with { Size = 36 }) { Anchor = Anchor.Center, Y = -6 }];
    }

    protected override void Show(RankingRow row) => words.Text = $"TOP {row.Place}";
}
