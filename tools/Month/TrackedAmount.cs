using Trillium.App;
using Trillium.Board;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Shop;

namespace Trillium.Tools;

/// <summary>A number that the game stores and a player can follow on the screen. Each room that pays something adds its own.</summary>
sealed record Tally(string Name, Func<int> Stored)
{
    public static Tally[] All() =>
    [
        new(Stock.Coins.Name, () => Stock.Coins.Count),
        .. BoosterType.AllBoosters.Select(booster => new Tally(booster.Title, () => booster.Stock.Count)),
        new("flowers", () => GameData.LevelChestFlowers),
        new("stars", () => GameData.StarChestStars),
        new("ladybirds", () => Features.I.Get<WeeklyChallengeGameEvent>().Progress.Collected),
        .. RoadDiary.Tallies,
        FeastDiary.Tally,
        new("race stars", () => Features.I.Get<TournamentGameEvent>().Progress.Score),
        new("pieces", () => ThemeManager.I.Items.Sum(theme => theme.TotalCollectedPieces)),
        new("piggy bank", PiggyBankController.GetPiggybankProgress),
    ];
}
