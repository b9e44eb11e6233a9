namespace Trillium.Tracking;

/// <summary>Counts the levels that an account has won on all its devices. Does nothing, and never calls back, if nobody is signed in or the player
/// has refused consent to analytics.</summary>
public interface IUserJourney
{
    /// <param name="level">Counted from 1.</param>
    /// <param name="callback">Receives whether the level counts, and the number of levels counted so far, or null if that is unknown. A level does
    /// not count if the previous one was won less than <paramref name="minSeconds"/> ago.</param>
    void OnLevelEnd(int level, float minSeconds, Action<bool, int?> callback);

    /// <summary>Deletes the count after the player has refused consent to analytics.</summary>
    void Forget() { }
}
