using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>On the map of a feast.</summary>
static class SpecialWeekAnswers
{
    public static readonly Answer[] All =
    [
        new(nameof(StateSpecialWeek), HomeAnswers.Leave),
        new(nameof(StateSpecialWeekChest), (player, screen) => player.Tap(screen, "CLAIM")),
    ];
}
