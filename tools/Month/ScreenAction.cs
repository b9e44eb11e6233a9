using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>What a player does on one screen, and notes of it.</summary>
sealed record Answer(string Screen, Action<SimulatedPlayer, GameState> Act)
{
    /// <summary>Each room adds the answers to its own screens.</summary>
    public static readonly Answer[] All =
        [.. LevelAnswers.All, .. HomeAnswers.All, .. EventAnswers.All, .. ShopAnswers.All, .. CollectionAnswers.All, .. MiniGameAnswers.All,
            .. SpecialWeekAnswers.All];
}
