using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>A game that is put aside stands still, so a timer beside it keeps the time.</summary>
/// <param name="title">Who speaks.</param>
public sealed class SystemNotices(string title) : INotices
{
    /// <summary>No timer runs longer.</summary>
    static readonly TimeSpan longest = TimeSpan.FromDays(40);

    Timer? timer;

    public void ShowLater(TimeSpan delay, string text)
    {
        TakeBack();
        if (delay < longest)
            timer = new(_ => DesktopNotice.Show(title, text), null, delay > TimeSpan.Zero ? delay : TimeSpan.Zero, Timeout.InfiniteTimeSpan);
    }

    public void TakeBack()
    {
        timer?.Dispose();
        timer = null;
    }
}
