namespace Trillium.Kit;

/// <summary>Puts places of its own in place of the usual ones: a theme that the player has chosen, a season. Where it answers none, the
/// usual place stands.</summary>
public interface IPlaceChoice
{
    Place? Home { get; }
    Place? OfLevel(int level);
}
