using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The animal that hides in the tiles during a week, with its names and pictures.</summary>
/// <param name="Names">Plural of the name.</param>
/// <param name="Head">Picture for counters and progress bars.</param>
/// <param name="Doubled">Picture for the time in which each found animal counts twice.</param>
public sealed record WeekLook(string Name, string Names, TileGuest Guest, string Head, string Walking, string Doubled)
{
    public static readonly WeekLook Ladybirds =
        new("Ladybird", "Ladybirds", TileGuest.Ladybird, "weekly/counter-ladybird", "weekly/ladybird-walking", "weekly/double");

    static readonly WeekLook butterflies =
        new("Butterfly", "Butterflies", new("butterfly", "kit/butterfly"), "kit/butterfly", "kit/butterfly", "weekly/double-butterfly");

    /// <summary>All animals. The settings select one by its number in this list, from 1.</summary>
    public static IReadOnlyList<WeekLook> All { get; } = [Ladybirds, butterflies];
}
