using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>When one thing may open by itself: after a level that announced something new, on the first visit of a run, on later ones.</summary>
sealed record HomeTurn(HomeMoment Moment, Turn AfterNews = Turn.Never, Turn FirstVisit = Turn.Never, Turn LaterVisits = Turn.Never)
{
    /// <summary>Where it is written down that an event was shown, so that it counts as new only once.</summary>
    public Stored<string>? Shown { get; init; }
}
