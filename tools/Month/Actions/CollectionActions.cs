using Trillium.Engine;
using Trillium.Kit;
using Trillium.Shop;

namespace Trillium.Tools;

/// <summary>Pieces that are found, and the pictures they make.</summary>
static class CollectionAnswers
{
    public static readonly Answer[] All =
    [
        new("NewPiece", TakePiece),
        new("ThemeReward", (player, screen) => player.Tap(screen, player.OneOf("PLAY HERE", "LATER"))),
    ];

    public static void LookAround(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<Easel>()!.FindAll<PushButton>().FirstOrDefault(button => button.Text == "CLAIM") is not { } claim)
        {
            HomeAnswers.Leave(player, screen);
            return;
        }
        var reward = ThemeManager.I.Claimable!.Reward;
        player.Note(SimulatedPlayer.NameOf(reward.Kind)!, reward.Quantity, "collection");
        player.Tap(claim);
        player.Hand.Wait(0.5f);
    }

    /// <summary>It counts as soon as it is seen, though the power may fail while it flies.</summary>
    static void TakePiece(SimulatedPlayer player, GameState screen)
    {
        player.Note("pieces", 1, "chests");
        player.NoteEmptied(isStars: screen.Find<Chest>()!.Name.StartsWith("star"));
        if (player.Random.Next(4) == 0)
        {
            player.Die();
            return;
        }
        if (player.Random.Next(2) == 0) player.Hand.Press(Key.Back);
        // Where it lay in its place already, that was the way out.
        if (screen is PopUp { IsClosing: true }) return;
        player.Hand.WaitUntil(() => screen.FindAll<PushButton>().Any(button => button.IsActive), atMost: 5);
        player.Hand.Wait(0.5f);
        player.Tap(screen, "Claim");
    }
}
