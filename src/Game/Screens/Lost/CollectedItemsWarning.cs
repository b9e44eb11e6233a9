using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Warns players who are about to give up a level that they will lose what they have collected in it: stars, and guests such as
/// ladybirds.</summary>
sealed class CollectedItemsWarning : Row
{
    CollectedItemsWarning(int stars, IReadOnlyList<ITileGuests> guests)
    {
        (IsVertical, Gap) = (true, 16);
        Children =
        [
            new Row
            {
                Size = new(740, 150), Gap = 64, ShrinksToFit = true,
                Children =
                [
                    CreateItem("kit/star", stars),
                    .. guests.Select(found => CreateItem(found.Guest.Picture, found.Points)),
                ],
            },
            new Label(guests.Count == 0 ? "You will lose your collected stars!" : "You will lose all you have collected!", Look.Text)
            {
                AutoSize = true,
            },
        ];
    }

    /// <summary>Returns the warning for the current level; empty if the player has collected nothing.</summary>
    public static CollectedItemsWarning[] Find()
    {
        var stars = Gameplay.I.Mode.StarCount ?? 0;
        ITileGuests[] guests = [.. Features.I.Collect(feature => feature.Guests is { Points: > 0 } found ? found : null)];
        return stars > 0 || guests.Length > 0 ? [new(stars, guests)] : [];
    }

    static Row CreateItem(string picture, int count) => new()
    {
        Gap = 16, Active = count > 0,
        Children =
        [
            new Image(picture) { Size = new(150, 150) },
            new Label(NumberLabel.GroupThousands(count), Look.Title(Look.Honey, 100)) { AutoSize = true },
        ],
    };
}
