using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The animal that hides in the tiles during a week, with its names and pictures.</summary>
/// <param name="Plural">Plural of the name.</param>
/// <param name="CounterPicture">Picture for counters and progress bars.</param>
/// <param name="DoubledPicture">Picture for the time in which each found animal counts twice.</param>
public sealed record WeeklyAnimal(string Name, string Plural, TileGuest Guest, string CounterPicture, string WalkingPicture, string DoubledPicture)
{
    public static readonly WeeklyAnimal Ladybirds =
        new("Ladybird", "Ladybirds", TileGuest.Ladybird, "weekly/counter-ladybird", "weekly/ladybird-walking", "weekly/double");

    static readonly WeeklyAnimal butterflies =
        new("Butterfly", "Butterflies", new("butterfly", "kit/butterfly"), "kit/butterfly", "kit/butterfly", "weekly/double-butterfly");

    /// <summary>All animals. The settings select one by its number in this list, from 1.</summary>
    public static IReadOnlyList<WeeklyAnimal> All { get; } = [Ladybirds, butterflies];
}
