using Trillium.Engine;
using Trillium.Kit;
using Trillium.MiniGames;

namespace Trillium.Tools;

/// <summary>Behind the butterfly that sits at home.</summary>
static class MiniGameAnswers
{
    const string Source = "small games";

    public static readonly Answer[] All = [new(nameof(StateMiniGame), Visit)];

    static void Visit(SimulatedPlayer player, GameState screen)
    {
        if (Find("CLAIM") is not null)
        {
            var isDoubled = player.LikesFilm(screen, "CLAIM X2");
            if (isDoubled) player.Note(Stock.Coins.Name, MiniGameOffer.Prize, Source);
            player.Tap(screen, isDoubled ? "CLAIM X2" : "CLAIM");
        }
        else if (Find("GIVE UP") is not null) player.Tap(screen, player.LikesFilm(screen, "FREE") ? "FREE" : "GIVE UP");
        else if (Find("HOME") is not null) player.Tap(screen, "HOME");
        else if (Find("PLAY") is not null) player.Tap(screen, "PLAY");
        else
        {
            // Whatever is played: does not watch, and guesses.
            player.Hand.Tap(player.OneOf([.. screen.Find<MiniGame>()!.FindAll<Control>().Where(control => control.IsActive && control.IsClickable)]));
            player.Hand.WaitUntil(() => Find("CLAIM") is not null || Find("GIVE UP") is not null || Find("HOME") is not null, atMost: 3);
            // The prize is paid at once.
            if (Find("CLAIM") is not null) player.Note(Stock.Coins.Name, MiniGameOffer.Prize, Source);
        }

        PushButton? Find(string word) => screen.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == word);
    }
}
