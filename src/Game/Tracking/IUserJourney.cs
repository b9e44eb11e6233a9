namespace Trillium.Tracking;

/// <summary>Counts the levels that an account has won, on whatever device. While nobody is signed in, or who
/// plays wants no notes, it counts nothing and never answers.</summary>
public interface IUserJourney
{
    /// <param name="level">As the player sees it.</param>
    /// <param name="answer">Whether the level counts, which it does not when the last one was won less than <paramref name="leastSeconds"/>
    /// ago; and how many count by now, null when that cannot be told.</param>
    void OnLevelEnd(int level, float leastSeconds, Action<bool, int?> answer);

    /// <summary>Deletes the count, for a player who wants no notes.</summary>
    void Forget() { }
}
