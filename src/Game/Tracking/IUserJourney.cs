namespace Trillium.Tracking;

/// <summary>Counts the levels that an account has won on all its devices. Never calls back if nobody is signed in or the player has not given consent.</summary>
public interface IUserJourney
{
    /// <param name="level">Number of the won level, counted from 1.</param>
    /// <param name="callback">Receives whether this win counts, and the account's number of won levels, or null if that is unknown. A win does not
    /// count if the previous one was less than <paramref name="minSeconds"/> ago.</param>
    void OnLevelEnd(int level, float minSeconds, Action<bool, int?> callback);

    /// <summary>Deletes the stored number of won levels.</summary>
    void Forget() { }
}
