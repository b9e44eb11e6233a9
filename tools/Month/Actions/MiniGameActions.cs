using Trillium.Engine;
using Trillium.Kit;
using Trillium.MiniGames;

namespace Trillium.Tools;

/// <summary>Actions of the simulated player in mini games.</summary>
static class MiniGameActions
{
    const string Source = "small games";

    public static readonly ScreenAction[] All = [new(nameof(StateMiniGame), PlayOrClaim)];

    static void PlayOrClaim(SimulatedPlayer player, GameState screen)
    {
        if (Find("CLAIM") is not null)
        {
            var isDoubled = player.DecideOnVideo(screen, "CLAIM X2");
            if (isDoubled) player.Record(Stock.Coins.Name, MiniGameOffer.Prize, Source);
            player.Tap(screen, isDoubled ? "CLAIM X2" : "CLAIM");
        }
        else if (Find("GIVE UP") is not null) player.Tap(screen, player.DecideOnVideo(screen, "FREE") ? "FREE" : "GIVE UP");
        else if (Find("HOME") is not null) player.Tap(screen, "HOME");
        else if (Find("PLAY") is not null) player.Tap(screen, "PLAY");
        else
        {
            // Play by tapping a random control.
            player.Input.Tap(
                player.Choose([.. screen.Find<MiniGame>()!.FindAll<Control>().Where(control => control.IsActive && control.IsClickable)]));
            player.Input.WaitUntil(() => Find("CLAIM") is not null || Find("GIVE UP") is not null || Find("HOME") is not null, timeoutSeconds: 3);
            // The prize is paid before the player claims it, so record it now.
            if (Find("CLAIM") is not null) player.Record(Stock.Coins.Name, MiniGameOffer.Prize, Source);
        }

        PushButton? Find(string word) => screen.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == word);
    }
}
