using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A button whose action the player pays for by watching a video ad. Disabled while no video is available.</summary>
public class VideoButton : PushButton
{
    public VideoButton(string text) : base(text, Look.Honey)
    {
        Icon = "icons/video";
        Size = new(530, 194);
        Active = RewardedVideo.IsSupported;
    }

    /// <summary>Whether the button is invisible, instead of grey, until the first video is available.</summary>
    public bool IsHiddenUntilReady { get; init; }

    protected virtual bool IsOffered => RewardedVideo.IsAvailable;

    protected override void OnCreate()
    {
        if (IsHiddenUntilReady && !IsOffered) Alpha = 0;
    }

    protected sealed override void OnStart() => OnFrame();

    protected sealed override void OnFrame()
    {
        if (FindParent<Canvas>()!.IsShown) Refresh();
    }

    /// <summary>Called in each frame in which the button's screen is visible.</summary>
    protected virtual void Refresh()
    {
        if (IsOffered != Interactable) Interactable = IsOffered;
        if (!Interactable || Alpha > 0) return;
        Alpha = 1;
        this.Appear();
    }
}
