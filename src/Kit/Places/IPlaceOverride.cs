namespace Trillium.Kit;

/// <summary>Replaces the default background scenes during a season, or for a theme that the player has selected. Null keeps the default.</summary>
public interface IPlaceOverride
{
    Place? Home { get; }
    Place? FindForLevel(int level);
}
