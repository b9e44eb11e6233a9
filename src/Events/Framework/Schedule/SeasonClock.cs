using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Watches whether the device's clock is set back after a season has begun by it. If not, the season may also end by it.</summary>
/// <param name="id">ID of the event.</param>
sealed class SeasonClock(string id)
{
    /// <summary>Largest deviation from the server's time that counts as correct, and the interval for storing the time. The clock may go back by as
    /// much as that interval.</summary>
    static readonly TimeSpan maxDeviation = TimeSpan.FromDays(1), updateInterval = TimeSpan.FromMinutes(1);

    /// <summary>Latest time of the device's clock. Deleted when the clock is set back.</summary>
    readonly Stored<DateTime> latest = new($"{id}.clock", default, StorageScope.Progress);

    public bool WasNeverSetBack => latest.Exists;

    /// <summary>Whether the device's clock agrees with the server's time.</summary>
    public static bool IsCorrect => (Now - TimeServerManager.I.UtcNow).Duration() < maxDeviation;

    static DateTime Now => Game.Current.Time.GetUtcNow().UtcDateTime;

    public void Begin() => latest.Value = Now;

    public void Update()
    {
        if (!latest.Exists) return;
        if (Now < latest.Value - updateInterval) latest.Delete();
        else if (Now > latest.Value + updateInterval) latest.Value = Now;
    }
}
