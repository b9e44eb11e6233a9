namespace Trillium.Ports;

/// <summary>Short messages on the desktop, for players who have put the game aside.</summary>
public interface INotices
{
    /// <summary>Shows one after this time, unless it is taken back before.</summary>
    void ShowLater(TimeSpan delay, string text);

    void TakeBack();
}
