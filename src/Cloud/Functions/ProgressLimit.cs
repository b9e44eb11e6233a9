namespace Trillium.Cloud;

/// <summary>The most that players can have reached on a ranking by now, whatever their devices say: four hours' play for each day of their
/// accounts.</summary>
static class Reach
{
    /// <summary>There are so many levels, and a garden may be that much older than its account. Who has gone on beyond them soon stands where
    /// they belong.</summary>
    const int Levels = 2000;

    /// <summary>One a minute.</summary>
    const int LevelsADay = 4 * 60;

    /// <summary>Who is quick and lets no chain of matches break wins five in a second.</summary>
    const int StarsADay = 4 * 60 * 60 * 5;

    public static long LevelOf(Caller caller) => Levels + LevelsADay * DaysSince(BeginningOf(caller), caller);

    /// <param name="board">One with seasons: what was won before the present one counts for nothing.</param>
    public static long StarsOf(Caller caller, Document board)
    {
        var (season, account) = (Seasons.StartOf(caller.Store, board) ?? default, BeginningOf(caller));
        return StarsADay * (DaysSince(account > season ? account : season, caller) + 1);
    }

    /// <summary>Neighbours have no account, and were always there.</summary>
    static Stamp BeginningOf(Caller caller) => caller.Store.Read(Accounts.PathOf(caller.Id)).Fields.Stamp("createdAt") ?? default;

    /// <summary>The clock may have run ahead when it was noted.</summary>
    static long DaysSince(Stamp start, Caller caller) => Math.Max(0, (long)(caller.Store.Date - start.Date).TotalDays);
}
