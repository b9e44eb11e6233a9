using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>Ranks by a current score, such as the player's level, and sends it when it has changed.</summary>
public abstract class ScoreBoard(string id) : RankingBoard(id)
{
    /// <summary>The last score sent to the cloud; negative if none.</summary>
    readonly Stored<int> sentScore = new($"SSVA{id}", -1, StorageScope.Progress);

    /// <summary>Call this when the player has switched accounts.</summary>
    public void Forget() => sentScore.Delete();

    /// <summary>Determines the current score. Calls back with null, or not at all, if there is none.</summary>
    protected abstract IEnumerator<Wait> FindScore(Action<int?> callback);

    /// <summary>Whether a new score has to be sent.</summary>
    protected abstract bool HasChanged(int score, int sent);

    /// <summary>Returns the fields that are shown beside the score.</summary>
    protected virtual Fields GetDetails() => [];

    protected override IEnumerator<Wait> Send(bool isForced)
    {
        int? score = null;
        yield return Wait.For(FindScore(measured => score = measured));
        if (score is not { } current || !isForced && !HasChanged(current, sentScore.Value)) yield break;
        yield return Wait.For(SendValue(current, GetDetails(), onSent: () => sentScore.Value = current));
    }
}
