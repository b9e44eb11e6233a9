using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Who is about in a week, and what its pages show of them.</summary>
/// <param name="Names">Several of them.</param>
/// <param name="Head">For counters and bars.</param>
public sealed record WeekLook(string Name, string Names, TileGuest Guest, string Head, string Walking)
{
    public static readonly WeekLook Ladybirds =
        new("Ladybird", "Ladybirds", TileGuest.Ladybird, "weekly/counter-ladybird", "weekly/ladybird-walking");

    static readonly WeekLook butterflies =
        new("Butterfly", "Butterflies", new("butterfly", "kit/butterfly"), "kit/butterfly", "kit/butterfly");

    /// <summary>Settings choose among them by their numbers, from 1.</summary>
    public static IReadOnlyList<WeekLook> All { get; } = [Ladybirds, butterflies];
}
