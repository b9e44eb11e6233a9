using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.MiniGames;

/// <summary>A way that costs a video beside one that does not. While there is no video to show, the other is the next step.</summary>
public sealed class ButtonPair : Row
{
    readonly VideoButton video;
    readonly PushButton other;
    readonly Family family;

    public ButtonPair(VideoButton video, PushButton other)
    {
        (this.video, this.other, family) = (video, other, other.Family);
        Gap = 30;
        Children = [video, other];
    }

    public bool IsVideoLast
    {
        init
        {
            if (value) video.BringToFront();
        }
    }

    protected override void OnFrame()
    {
        var wanted = video is { IsActive: true, Interactable: true } ? family : Look.Honey;
        if (other.Family != wanted) other.Family = wanted;
    }
}
