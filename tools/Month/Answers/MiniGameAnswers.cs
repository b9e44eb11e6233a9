using Trillium.Kit;
using Trillium.MiniGames;

namespace Trillium.Tools;

/// <summary>Behind the butterfly that sits at home.</summary>
static class MiniGameAnswers
{
    const string Source = "small games";

    public static readonly Answer[] All = [new(nameof(StateMiniGame), Hunt)];

    /// <summary>Does not watch, and guesses.</summary>
    static void Hunt(SimulatedPlayer player, GameState screen)
    {
        var hunt = screen.Find<ButterflyHunt>()!;
        if (hunt.IsGuessing)
        {
            player.Hand.Tap(player.OneOf([.. hunt.Chests.Where(chest => !chest.IsOpen)]));
            player.Hand.WaitUntil(() => hunt.IsGuessing || Find("CLAIM") is not null || Find("GIVE UP") is not null || Find("HOME") is not null);
            // The prize is paid at once.
            if (Find("CLAIM") is not null) player.Note(Stock.Coins.Name, MiniGameOffer.Prize, Source);
        }
        else if (Find("CLAIM") is not null)
        {
            var isDoubled = player.LikesFilm(screen, "CLAIM X2");
            if (isDoubled) player.Note(Stock.Coins.Name, MiniGameOffer.Prize, Source);
            player.Tap(screen, isDoubled ? "CLAIM X2" : "CLAIM");
        }
        else if (Find("GIVE UP") is not null) player.Tap(screen, player.LikesFilm(screen, "FREE") ? "FREE" : "GIVE UP");
        else if (Find("HOME") is not null) player.Tap(screen, "HOME");
        else if (Find("PLAY") is not null) player.Tap(screen, "PLAY");
        else player.Hand.Wait(0.5f);

        PushButton? Find(string word) => screen.FindAll<PushButton>().FirstOrDefault(button => button.IsActive && button.Text == word);
    }
}
