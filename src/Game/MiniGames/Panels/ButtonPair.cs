using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>A way that costs a video beside one that does not. While there is no video to show, the other is the next step.</summary>
public sealed class ButtonPair : Row
{
    readonly VideoButton video;
    readonly PushButton other;

    public ButtonPair(VideoButton video, PushButton other)
    {
        (this.video, this.other) = (video, other);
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

    /// <summary>Whether the player has what the other way costs.</summary>
    public Func<bool> IsAffordable { get; init; } = () => true;

    protected override void OnFrame()
    {
        var wanted = !IsAffordable() ? Look.Petal : video is { IsActive: true, Interactable: true } ? Look.Leaf : Look.Honey;
        if (other.Family != wanted) other.Family = wanted;
    }
}
