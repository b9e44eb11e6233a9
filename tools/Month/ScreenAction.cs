using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>What the simulated player does on one screen, including the records of it.</summary>
sealed record ScreenAction(string Screen, Action<SimulatedPlayer, GameState> Act)
{
    public static readonly ScreenAction[] All =
        [.. LevelActions.All, .. HomeActions.All, .. EventActions.All, .. ShopActions.All, .. CollectionActions.All, .. MiniGameActions.All,
            .. SpecialWeekActions.All];
}
