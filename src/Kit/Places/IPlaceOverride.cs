namespace Trillium.Kit;

/// <summary>Replaces the default background scenes, for example during a season. Null keeps the default.</summary>
public interface IPlaceOverride
{
    Place? Home { get; }
    Place? FindForLevel(int level);
}
