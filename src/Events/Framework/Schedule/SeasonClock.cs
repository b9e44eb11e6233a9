using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>During a season that the device's clock has begun, checks whether the clock is set back by more than a day. If not, the clock may also end
/// the season: players without a network must be able to correct it by some minutes.</summary>
/// <param name="id">ID of the event.</param>
sealed class SeasonClock(string id)
{
    /// <summary>How far a correct clock may differ from the server's time or be set back, and how often the clock's time is stored.</summary>
    static readonly TimeSpan maxDeviation = TimeSpan.FromDays(1), updateInterval = TimeSpan.FromMinutes(1);

    /// <summary>Latest time that the device's clock has shown in the season. Deleted when the clock is set back.</summary>
    readonly Stored<DateTime> latestTime = new($"{id}.clock", default, StorageScope.LocalProgress);

    public bool WasNeverSetBack => latestTime.Exists;

    /// <summary>Whether the device's clock agrees with the server's time to within a day.</summary>
    public static bool IsCorrect => (Now - TimeServerManager.I.UtcNow).Duration() < maxDeviation;

    static DateTime Now => Game.Current.Time.GetUtcNow().UtcDateTime;

    public void Begin() => latestTime.Value = Now;

    public void Update()
    {
        if (!latestTime.Exists) return;
        if (Now < latestTime.Value - maxDeviation) latestTime.Delete();
        else if (Now > latestTime.Value + updateInterval) latestTime.Value = Now;
    }
}
