using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>How often a popup or animation starts automatically on the home screen. Visits are counted since the game was started.</summary>
sealed record AutoOpenRule(HomeStepKind Kind, AutoOpen AfterAnnouncement = AutoOpen.Never, AutoOpen FirstVisit = AutoOpen.Never,
    AutoOpen LaterVisits = AutoOpen.Never)
{
    /// <summary>Permanently marks the event as seen, so that it no longer opens with <see cref="AutoOpen.IfNew"/>.</summary>
    public Stored<string>? Shown { get; init; }
}
