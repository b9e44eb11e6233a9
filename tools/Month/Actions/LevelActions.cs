using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;
using Trillium.Screens;

namespace Trillium.Tools;

/// <summary>In a level, and on all that follows it.</summary>
static class LevelAnswers
{
    const int Plenty = 3;

    public static readonly Answer[] All =
    [
        new("Game", Play),
        new("Pause", (player, screen) => player.Tap(screen, player.OneOf("RESUME", "RESTART", "HOME"))),
        new("TimeUp", GoOnOrGiveUp),
        new("Fail", (player, screen) => player.Tap(screen, player.OneOf("TRY AGAIN", "HOME"))),
        new("StatePiggyBankAnimation", (player, _) => player.Hand.Tap(Canvas.DesignSize / 2)),
        new("NewPackProgress", (player, _) => player.Hand.Tap(Canvas.DesignSize / 2)),
        new("StarMultiple", MultiplyStars),
        new("NewPack", (player, screen) => player.Tap(screen, "OK")),
        new("Clear", (player, screen) => player.Tap(screen, screen.FindAll<PushButton>().First(button => button.IsActive).Text)),
    ];

    /// <summary>Does what a lesson asks for; else takes a tile whose kind is in the dock already or lies open most often, not always wisely.
    /// Uses boosters when the dock fills up, now and then for fun, and at times has had enough.</summary>
    static void Play(SimulatedPlayer player, GameState screen)
    {
        if (Gameplay.I.Mode is TableController { Level: { } table })
        {
            SpecialWeekAnswers.Play(player, table);
            return;
        }
        var hand = player.Hand;
        var lesson = GameController.I.Find<TutorialCanvasController>();
        if (lesson is { Next.IsActive: true }) hand.Tap(lesson.Next);
        else if (lesson is { Hand: { IsActive: true, Alpha: > 0.5f } }) hand.Tap(lesson.Hand.CanvasPosition);
        else if (GameController.I.Level is { IsBusy: false, SubmitIsAllowed: true } level && level.FreeTiles.ToList() is { Count: > 0 } free)
        {
            var docked = level.Dock.GetInBoxTiles().ToList();
            var isInNeed = docked.Count >= 5 && !free.Exists(tile => docked.Count(tile.IsSameType) == 2);
            if (player.Random.Next(400) == 0) Gameplay.I.ShowPausePanel();
            else if (player.Random.Next(isInNeed ? 2 : 300) == 0) UseBooster(player);
            else
            {
                hand.Tap(free.MaxBy(tile => 3 * docked.Count(tile.IsSameType) + free.Count(tile.IsSameType) + 2 * player.Random.NextSingle()
                    + (player.LikesLadybirds && tile.IsWCTile ? 3 : 0))!);
            }
        }
        else if (GameController.I.Level is { IsPlaying: false }) hand.Tap(Canvas.DesignSize / 2);
        hand.Wait(0.1f);
    }

    /// <summary>What it costs can be read on its button.</summary>
    static void UseBooster(SimulatedPlayer player)
    {
        var button = player.OneOf([.. GameController.I.Page.FindAll<PUUIBehavior>()]);
        var count = button.Find<Number>()!;
        if (!button.Interactable) return;
        var before = count.Value;
        player.Hand.Tap(button);
        if (before <= 0) return;
        player.Hand.WaitUntil(() => !GameController.I.Page.Boosters.IsUsingBooster, atMost: 3);
        player.Hand.Wait(0.5f);
        player.Note(button.Name, (int)(count.Value - before), "used");
    }

    static void GoOnOrGiveUp(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<PiggyBankOffer>() is { IsActive: true } offer && player.Random.Next(2) == 0)
        {
            // Its coins are counted up first.
            player.Hand.Wait(1);
            HomeAnswers.BreakPiggyBank(player, offer);
            player.Hand.Wait(3);
            return;
        }
        if (player.LikesFilm(screen, "FREE"))
        {
            player.Tap(screen, "FREE");
            return;
        }
        var pay = screen.FindAll<PushButton>().First(button => button is { IsActive: true, Icon: "kit/coin" });
        var price = SimulatedPlayer.Read(pay.Text);
        var coins = player.Ledger.Owed(Stock.Coins.Name);
        // Whoever has plenty never thinks twice.
        if (price <= coins && (coins > Plenty * price || player.Random.Next(3) > 0))
        {
            player.Note(Stock.Coins.Name, -price, "second chance");
            player.Tap(screen, pay.Text);
        }
        else player.Tap(screen, "GIVE UP");
    }

    static void MultiplyStars(SimulatedPlayer player, GameState screen)
    {
        var button = screen.Find<VideoButton>()!;
        if (!player.LikesFilm(screen, button.Text))
        {
            player.Tap(screen, "Claim");
            return;
        }
        // The pointer stands still in the moment of the tap.
        var stars = (int)screen.Find<Number>()!.Value;
        player.Hand.Tap(button);
        var times = SimulatedPlayer.Read(button.Text["Claim x".Length..]);
        player.Note("stars", stars * (times - 1), "video");
        player.Hand.Wait(0.1f);
    }
}
