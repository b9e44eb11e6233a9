using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Knows which place stands behind every screen.</summary>
public sealed class Places
{
    /// <summary>This many levels are played in one place before the way leads on to the next.</summary>
    public const int LevelsInAPlace = 10;

    public static Places I => Game.Current.Get(() => new Places());

    /// <summary>Another place stands behind home, or behind the level that is played.</summary>
    public event Action? Changed;

    /// <summary>The theme or season that has a say now. Whoever it is sets it anew when its answers change.</summary>
    public IPlaceChoice? Choice
    {
        get;
        set
        {
            field = value;
            Changed?.Invoke();
        }
    }

    /// <summary>Darkens everything that a lesson does not highlight; null if there is no lesson.</summary>
    public DuskLight? Dusk
    {
        get;
        set
        {
            field = value;
            DuskChanged?.Invoke();
        }
    }

    public event Action? DuskChanged;

    public Place Home => Choice?.Home ?? Scenery.Garden;

    /// <summary>The place that is seen now; where there is none, that of home.</summary>
    public Place Seen =>
        Game.Current.Root.FindAll<PlaceView>().LastOrDefault(place => place.IsActive && place.Above<Canvas>() is { IsShown: true })?.Scene ?? Home;

    /// <summary>Whether a level, counted from 1, is the first in a place that the player has just come to.</summary>
    public static bool IsFirstInAPlace(int level) => level > 1 && level % LevelsInAPlace == 1;

    /// <summary>The place in which a level is played, counted from 1. Each round of places lies in another light than the one before.</summary>
    public Place OfLevel(int level)
    {
        if (Choice?.OfLevel(level) is { } chosen) return chosen;
        var (round, stop) = Math.DivRem(Math.Max(0, level - 1) / LevelsInAPlace, Scenery.OnTheWay.Count);
        var place = Scenery.OnTheWay[stop];
        return round % 2 == 0 ? place : place with { Light = place.LaterLight };
    }
}
