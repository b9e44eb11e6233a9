using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>An action of the simulated player on one screen. It also records the amounts that the screen adds or removes.</summary>
sealed record ScreenAction(string ScreenName, Action<SimulatedPlayer, GameState> Act)
{
    public static readonly ScreenAction[] All =
        [.. LevelActions.All, .. HomeActions.All, .. EventActions.All, .. ShopActions.All, .. CollectionActions.All, .. MiniGameActions.All,
            .. SpecialWeekActions.All];
}
