using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>A leaderboard that ranks by a current score, such as the player's level. Sends the score when it has changed.</summary>
public abstract class ScoreBoard(string id) : RankingBoard(id)
{
    /// <summary>The last score sent to the cloud; negative if none.</summary>
    readonly Stored<int> sentScore = new($"SSVA{id}", -1, StorageScope.LocalProgress);

    /// <summary>Makes the next <see cref="RankingBoard.Push"/> send the score even if it has not changed.</summary>
    public void ForgetSentScore() => sentScore.Delete();

    /// <summary>Determines the current score. Does not call back if it is unknown.</summary>
    protected abstract IEnumerator<Wait> FindScore(Action<int> callback);

    /// <summary>Whether a new score has to be sent.</summary>
    protected abstract bool MustSend(int score, int lastSentScore);

    /// <summary>Returns further fields of the request that sends the score.</summary>
    protected virtual Fields GetDetails() => [];

    /// <summary>Called when the cloud has received the score.</summary>
    protected virtual void OnSent()
    {
    }

    protected override IEnumerator<Wait> Send(bool isForced)
    {
        int? score = null;
        yield return Wait.For(FindScore(found => score = found));
        if (score is not { } currentScore || !isForced && !MustSend(currentScore, sentScore.Value)) yield break;
        yield return Wait.For(SendValue(currentScore, GetDetails(), onSent: () =>
        {
            sentScore.Value = currentScore;
            OnSent();
        }));
    }
}
