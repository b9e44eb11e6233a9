using Trillium.Engine;
using Trillium.Kit;
using Trillium.Shop;

namespace Trillium.Tools;

/// <summary>Actions of the simulated player on the screens of the picture collection.</summary>
static class CollectionActions
{
    public static readonly ScreenAction[] All =
    [
        new("NewPiece", TakePiece),
        new("ThemeReward", (player, screen) => player.Tap(screen, player.Choose("PLAY HERE", "LATER"))),
    ];

    public static void ClaimOrLeave(SimulatedPlayer player, GameState screen)
    {
        if (screen.Find<Easel>()!.FindAll<PushButton>().FirstOrDefault(button => button.Text == "CLAIM") is not { } claimButton)
        {
            HomeActions.Leave(player, screen);
            return;
        }
        var reward = ThemeManager.I.ClaimableItem!.Reward;
        player.Record(SimulatedPlayer.GetName(reward.Kind)!, reward.Quantity, "collection");
        player.Tap(claimButton);
        player.Input.Wait(0.5f);
    }

    /// <summary>Claims a new piece of a picture. Sometimes crashes the game instead, to test that the piece is already saved.</summary>
    static void TakePiece(SimulatedPlayer player, GameState screen)
    {
        player.Record("pieces", 1, "chests");
        player.RecordOpenedChest(isStarChest: screen.Find<Chest>()!.Name.StartsWith("star"));
        if (player.Random.Next(4) == 0)
        {
            player.Crash();
            return;
        }
        if (player.Random.Next(2) == 0) player.Input.Press(Key.Back);
        // If the piece was already in its place, the back key has closed the screen.
        if (screen is PopUp { IsClosing: true }) return;
        player.Input.WaitUntil(() => screen.FindAll<PushButton>().Any(button => button.IsActive), timeoutSeconds: 5);
        player.Input.Wait(0.5f);
        player.Tap(screen, "Claim");
    }
}
