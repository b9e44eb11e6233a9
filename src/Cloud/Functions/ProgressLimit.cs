namespace Trillium.Cloud;

/// <summary>The highest level and the most stars that the cloud accepts for leaderboards.</summary>
static class ProgressLimit
{
    /// <summary>The number of levels in the game, because a player's progress can be older than the account.</summary>
    const int MaxInitialLevel = 2000;

    /// <summary>One level per minute, for four hours.</summary>
    const int MaxLevelsPerDay = 4 * 60;

    /// <summary>Five stars per second, for four hours.</summary>
    const int MaxStarsPerDay = 4 * 60 * 60 * 5;

    public static long GetMaxLevel(Caller caller) => MaxInitialLevel + MaxLevelsPerDay * CountDaysSince(GetCreationTime(caller), caller);

    /// <param name="board">A leaderboard with seasons. Days before the current season do not count.</param>
    public static long GetMaxStars(Caller caller, Document board)
    {
        var (seasonStart, accountCreation) = (Seasons.GetStart(caller.Store, board) ?? default, GetCreationTime(caller));
        return MaxStarsPerDay * (CountDaysSince(accountCreation > seasonStart ? accountCreation : seasonStart, caller) + 1);
    }

    /// <summary>Returns 1970 for simulated players, who have no account.</summary>
    static Timestamp GetCreationTime(Caller caller) => caller.Store.Read(Accounts.GetPath(caller.Id)).Fields.GetTimestamp("createdAt") ?? default;

    /// <summary>Returns at least 0, because the clock may have been ahead when the start was recorded.</summary>
    static long CountDaysSince(Timestamp start, Caller caller) => Math.Max(0, (long)(caller.Store.UtcNow - start.Time).TotalDays);
}
