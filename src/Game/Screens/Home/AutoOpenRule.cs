using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>How often a popup or animation starts automatically: after a level that announced a new feature, on the first visit of the home screen
/// since the game was started, and on later visits.</summary>
sealed record AutoOpenRule(HomeStepKind Kind, AutoOpen AfterAnnouncement = AutoOpen.Never, AutoOpen FirstVisit = AutoOpen.Never,
    AutoOpen LaterVisits = AutoOpen.Never)
{
    /// <summary>Marks the event as seen. While this stored value exists, the event does not open with <see cref="AutoOpen.IfNew"/>.</summary>
    public Stored<string>? Shown { get; init; }
}
