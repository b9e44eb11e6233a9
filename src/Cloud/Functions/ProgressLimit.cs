namespace Trillium.Cloud;

/// <summary>Maximum values in leaderboards, whatever clients send: four hours of play for each day since the account was created.</summary>
static class ProgressLimit
{
    /// <summary>The number of levels in the game. A garden can be older than its account, so a new account may have completed all of them. Higher
    /// levels are accepted after some days.</summary>
    const int InitialLevels = 2000;

    /// <summary>One level per minute, for four hours.</summary>
    const int LevelsPerDay = 4 * 60;

    /// <summary>Five per second, the rate of a fast player with an unbroken chain of matches.</summary>
    const int StarsPerDay = 4 * 60 * 60 * 5;

    public static long GetMaxLevel(Caller caller) => InitialLevels + LevelsPerDay * CountDaysSince(GetCreationTime(caller), caller);

    /// <param name="board">A leaderboard with seasons. Only the time since the current one began counts.</param>
    public static long GetMaxStars(Caller caller, Document board)
    {
        var (season, account) = (Seasons.GetStart(caller.Store, board) ?? default, GetCreationTime(caller));
        return StarsPerDay * (CountDaysSince(account > season ? account : season, caller) + 1);
    }

    /// <summary>Neighbours have no account. The default, 1970, allows them any value.</summary>
    static Timestamp GetCreationTime(Caller caller) => caller.Store.Read(Accounts.GetPath(caller.Id)).Fields.GetTimestamp("createdAt") ?? default;

    /// <summary>The clock may have been ahead when the start was recorded.</summary>
    static long CountDaysSince(Timestamp start, Caller caller) => Math.Max(0, (long)(caller.Store.UtcNow - start.Time).TotalDays);
}
