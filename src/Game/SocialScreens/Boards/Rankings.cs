using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The rankings of players and teams in the cloud.</summary>
public sealed class Rankings
{
    public static Rankings I => Game.Current.Get(() => new Rankings());

    public PlayerBoard Players { get; } = new();
    public TeamBoard Teams { get; } = new();
    public StarBoard Stars { get; } = new();

    /// <summary>Sends the player's level and the team's score again. Call this when the profile has changed.</summary>
    public void Push()
    {
        // The entries read so far contain the previous name.
        LeaderboardManager.I.Caching.Clear();
        Game.Current.Scope.Run(PushScores(), "Rankings");
    }

    /// <summary>Forgets which scores have been sent. Call this when the player has switched accounts.</summary>
    public void ForgetSentScores()
    {
        Players.ForgetSentScore();
        Teams.ForgetSentScore();
    }

    IEnumerator<Wait> PushScores()
    {
        yield return Wait.For(Players.Push(isForced: true));
        yield return Wait.For(Teams.Push(isForced: true));
    }
}
