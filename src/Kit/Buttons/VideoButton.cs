using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A button whose price is a video; out of reach while there is none to show, and gone where there will never be any.</summary>
public class VideoButton : PushButton
{
    public VideoButton(string text) : base(text, Look.Honey)
    {
        Icon = "icons/video";
        Size = new(530, 194);
        Active = RewardedVideo.IsThere;
    }

    /// <summary>Whether it stays unseen until the first video is there, in place of standing there grey.</summary>
    public bool ComesWhenReady { get; init; }

    protected virtual bool IsOffered => RewardedVideo.IsAvailable;

    protected override void OnCreate()
    {
        if (ComesWhenReady && !IsOffered) Alpha = 0;
    }

    protected sealed override void OnFrame()
    {
        if (Above<Canvas>()!.IsShown) Refresh();
    }

    /// <summary>In every frame in which it is seen.</summary>
    protected virtual void Refresh()
    {
        if (IsOffered != Interactable) Interactable = IsOffered;
        if (!Interactable || Alpha > 0) return;
        Alpha = 1;
        this.Appear();
    }
}
