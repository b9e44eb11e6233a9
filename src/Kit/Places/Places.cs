using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Selects the background scenes (<see cref="Place"/>) of the home screen and the levels.</summary>
public sealed class Places
{
    /// <summary>Number of successive levels with the same place.</summary>
    public const int LevelsPerPlace = 10;

    public static Places I => Game.Current.Get(() => new Places());

    /// <summary>Raised when <see cref="Override"/> is set.</summary>
    public event Action? Changed;

    /// <summary>The places of the current theme or season; null for the default ones. Set it again when these places change.</summary>
    public IPlaceOverride? Override
    {
        get;
        set
        {
            field = value;
            Changed?.Invoke();
        }
    }

    /// <summary>Colours with which controls darken themselves during a tutorial; null for no darkening.</summary>
    public DimmerTint? DimmerTint
    {
        get;
        set
        {
            field = value;
            DimmerTintChanged?.Invoke();
        }
    }

    public event Action? DimmerTintChanged;

    public Place Home => Override?.Home ?? Scenery.Garden;

    /// <summary>The place that is visible now, or that of the home screen if there is none.</summary>
    public Place Visible =>
        Game.Current.Root.FindAll<PlaceView>()
            .LastOrDefault(view => view.IsActive && view.FindParent<Canvas>() is { IsShown: true })?.ShownPlace ?? Home;

    /// <summary>Whether a new default place begins with this level, counted from 1. False for the first level.</summary>
    public static bool HasPlaceChanged(int level) => level > 1 && level % LevelsPerPlace == 1;

    /// <summary>Returns the place of a level, counted from 1. In every second round, the default places have a different light.</summary>
    public Place FindForLevel(int level)
    {
        if (Override?.FindForLevel(level) is { } chosen) return chosen;
        var (round, index) = Math.DivRem(Math.Max(0, level - 1) / LevelsPerPlace, Scenery.LevelPlaces.Count);
        var place = Scenery.LevelPlaces[index];
        return round % 2 == 0 ? place : place with { Light = place.RepeatLight };
    }
}
