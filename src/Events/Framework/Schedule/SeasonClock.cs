using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Watches the device's clock since an event's season has begun by it.
/// As long as it only goes forward the season may end by it, too.</summary>
/// <param name="id">The event's.</param>
sealed class SeasonClock(string id)
{
    /// <summary>So much it may be off, and so often it is written down.</summary>
    static readonly TimeSpan mostOff = TimeSpan.FromDays(1), mostBack = TimeSpan.FromMinutes(1);

    /// <summary>What it said last; gone as soon as it goes back.</summary>
    readonly Stored<DateTime> latest = new($"{id}.clock", default, Fate.Progress);

    public bool OnlyWentForward => latest.Exists;

    /// <summary>Whether it says what somebody outside has told.</summary>
    public static bool IsRight => (Now - TimeServerManager.I.UtcNow).Duration() < mostOff;

    static DateTime Now => Game.Current.Time.GetUtcNow().UtcDateTime;

    public void Begin() => latest.Value = Now;

    public void Look()
    {
        if (!latest.Exists) return;
        if (Now < latest.Value - mostBack) latest.Delete();
        else if (Now > latest.Value + mostBack) latest.Value = Now;
    }
}
