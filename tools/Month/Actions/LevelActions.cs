using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>Actions of the simulated player in a level and on the screens after it.</summary>
static class LevelActions
{
    /// <summary>The player has plenty of coins if they are more than the price multiplied by this factor.</summary>
    const int PlentyFactor = 3;

    public static readonly ScreenAction[] All =
    [
        new("Game", ActInLevel),
        new("Pause", (player, screen) => player.Tap(screen, player.Choose("RESUME", "RESTART", "HOME"))),
        new("TimeUp", GoOnOrGiveUp),
        new("Fail", (player, screen) => player.Tap(screen, player.Choose("TRY AGAIN", "HOME"))),
        new("StatePiggyBankAnimation", (player, _) => player.Input.Tap(Canvas.DesignSize / 2)),
        new("NewPackProgress", (player, _) => player.Input.Tap(Canvas.DesignSize / 2)),
        new("StarMultiple", ClaimStars),
        new("NewPack", (player, screen) => player.Tap(screen, "OK")),
        new("Clear", (player, screen) => player.Tap(screen, screen.FindAll<PushButton>().First(button => button.IsActive).Text)),
    ];

    /// <summary>Acts in a running level, or follows the instructions of a lesson.</summary>
    static void ActInLevel(SimulatedPlayer player, GameState screen)
    {
        if (Gameplay.I.Mode is TableController { Level: { } table })
        {
            SpecialWeekActions.TakePiece(player, table);
            return;
        }
        var input = player.Input;
        var lesson = GameController.I.Find<TutorialCanvasController>();
        if (lesson is { Next.IsActive: true }) input.Tap(lesson.Next);
        else if (lesson is { Hand: { IsActive: true, Alpha: > 0.5f } }) input.Tap(lesson.Hand.CanvasPosition);
        else if (GameController.I.Level is { IsBusy: false, SubmitIsAllowed: true } level && level.FreeTiles.ToList() is { Count: > 0 } free)
        {
            var docked = level.Dock.GetInBoxTiles().ToList();
            var needsBooster = docked.Count >= 5 && !free.Exists(tile => docked.Count(tile.IsSameType) == 2);
            if (player.Random.Next(400) == 0) Gameplay.I.ShowPausePanel();
            else if (player.Random.Next(needsBooster ? 2 : 300) == 0) UseBooster(player);
            else
            {
                input.Tap(free.MaxBy(tile => 3 * docked.Count(tile.IsSameType) + free.Count(tile.IsSameType) + 2 * player.Random.NextSingle()
                    + (player.PrefersLadybirds && tile.IsWCTile ? 3 : 0))!);
            }
        }
        else if (GameController.I.Level is { IsPlaying: false }) input.Tap(Canvas.DesignSize / 2);
        input.Wait(0.1f);
    }

    /// <summary>Uses a random booster if possible, and records how the number on its button changes.</summary>
    static void UseBooster(SimulatedPlayer player)
    {
        var button = player.Choose([.. GameController.I.Page.FindAll<PUUIBehavior>()]);
        var countLabel = button.Find<NumberLabel>()!;
        if (!button.Interactable) return;
        var countBefore = countLabel.Value;
        player.Input.Tap(button);
        if (countBefore <= 0) return;
        player.Input.WaitUntil(() => !GameController.I.Page.Boosters.IsUsingBooster, timeoutSeconds: 3);
        player.Input.Wait(0.5f);
        player.Record(button.Name, (int)(countLabel.Value - countBefore), "used");
    }

    static void GoOnOrGiveUp(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<PiggyBankOffer>() is { IsActive: true } offer && player.Random.Next(2) == 0)
        {
            player.Input.Wait(1);
            HomeActions.BreakPiggyBank(player, offer);
            player.Input.Wait(3);
            return;
        }
        if (player.DecideOnVideo(screen, "FREE"))
        {
            player.Tap(screen, "FREE");
            return;
        }
        var payButton = screen.FindAll<PushButton>().First(button => button is { IsActive: true, Icon: "kit/coin" });
        var price = SimulatedPlayer.ParseAmount(payButton.Text);
        var coins = player.Ledger.GetExpected(Stock.Coins.Name);
        // With plenty of coins, the player never gives up.
        if (price <= coins && (coins > PlentyFactor * price || player.Random.Next(3) > 0))
        {
            player.Record(Stock.Coins.Name, -price, "second chance");
            player.Tap(screen, payButton.Text);
        }
        else player.Tap(screen, "GIVE UP");
    }

    static void ClaimStars(SimulatedPlayer player, GameState screen)
    {
        var button = screen.Find<VideoButton>()!;
        if (!player.DecideOnVideo(screen, button.Text))
        {
            player.Tap(screen, "Claim");
            return;
        }
        // The tap stops a moving pointer. The position of the pointer determines the factor.
        var stars = (int)screen.Find<NumberLabel>()!.Value;
        player.Input.Tap(button);
        var factor = SimulatedPlayer.ParseAmount(button.Text["Claim x".Length..]);
        player.Record("stars", stars * (factor - 1), "video");
        player.Input.Wait(0.1f);
    }
}
