using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>How often a popup or animation starts automatically on the home screen. The first visit is the first one of the day or since the game was
/// started.</summary>
sealed record AutoOpenRule(HomeStepKind Kind, AutoOpen AfterAnnouncement = AutoOpen.Never, AutoOpen FirstVisit = AutoOpen.Never,
    AutoOpen LaterVisits = AutoOpen.Never, AutoOpen BeforeLevel = AutoOpen.Never)
{
    /// <summary>Permanently marks the event as seen, so that it no longer opens with <see cref="AutoOpen.IfNew"/>.</summary>
    public Stored<string>? Shown { get; init; }

    /// <summary>Creates a rule for something that opens at the first chance: on any visit, and when the player wants to start a level. It can keep them
    /// from starting a level only once per visit, even if it fails to open.</summary>
    public static AutoOpenRule Always(HomeStepKind kind, AutoOpen frequency = AutoOpen.Once) =>
        new(kind, frequency, frequency, frequency, BeforeLevel: AutoOpen.Once);
}
