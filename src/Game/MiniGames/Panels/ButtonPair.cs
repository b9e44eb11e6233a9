using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Two buttons: one shows a rewarded video, the other is an alternative.</summary>
public sealed class ButtonPair : Row
{
    readonly VideoButton video;
    readonly PushButton alternative;

    public ButtonPair(VideoButton video, PushButton alternative)
    {
        (this.video, this.alternative) = (video, alternative);
        Gap = 30;
        Children = [video, alternative];
    }

    /// <summary>Whether the video button is on the right.</summary>
    public bool IsVideoLast
    {
        init
        {
            if (value) video.BringToFront();
        }
    }

    /// <summary>Whether the player can pay for the alternative.</summary>
    public Func<bool> IsAffordable { get; init; } = () => true;

    protected override void OnFrame()
    {
        var colors = !IsAffordable() ? Look.Petal : video is { IsActive: true, Interactable: true } ? Look.Leaf : Look.Honey;
        if (alternative.Colors != colors) alternative.Colors = colors;
    }
}
