using Trillium.App;
using Trillium.Board;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Shop;

namespace Trillium.Tools;

/// <summary>An amount that the game stores and shows to the player.</summary>
sealed record TrackedAmount(string Name, Func<int> ReadStored)
{
    public static TrackedAmount[] All() =>
    [
        new(Stock.Coins.Name, () => Stock.Coins.Count),
        .. BoosterType.AllBoosters.Select(booster => new TrackedAmount(booster.Title, () => booster.Stock.Count)),
        new("flowers", () => GameData.LevelChestWins),
        new("stars", () => GameData.StarChestStars),
        new("ladybirds", () => Features.I.Get<WeeklyChallengeGameEvent>().Progress.Collected),
        .. MissionPassTracker.TrackedAmounts,
        FeastTracker.TrackedAmount,
        new("race stars", () => Features.I.Get<TournamentGameEvent>().Progress.Score),
        new("pieces", () => ThemeManager.I.Items.Sum(theme => theme.TotalCollectedPieces)),
        new("piggy bank", PiggyBankController.GetPiggybankProgress),
    ];
}
