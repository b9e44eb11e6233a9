using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A small sign with a number about a team, such as its place in the ranking.</summary>
sealed class TeamStatistic : Box
{
    readonly Skin sign = new("kit/label");
    readonly Label text;

    public TeamStatistic(string icon) : base(icon)
    {
        (Pivot, Size) = (new(0, 0.5f), new(212, 66));
        Children =
        [
            sign,
            new Image(icon) { Anchor = Anchor.Left, X = 44, Size = new(60, 60) },
            text = new("", Look.SmallText with { Size = 38 }) { Anchor = Anchor.Fill, X = 32, Size = new(-100, 0), ShrinksToFit = true },
        ];
    }

    public string Text { set => text.Text = value; }

    /// <summary>Highlights a number that prevents the player from joining.</summary>
    public bool IsObstacle { set => sign.Tint = value ? "#FF8FB0" : Color.White; }

    public static string FormatOrdinal(int place) => NumberLabel.GroupThousands(place) + PlaceNames.GetOrdinalSuffix(place);
}
