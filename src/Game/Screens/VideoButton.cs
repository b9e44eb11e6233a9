using Trillium.Ads;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A button whose price is a video; out of reach while there is none to show, and gone where there will never be any.</summary>
public class VideoButton : PushButton
{
    public VideoButton(string text) : base(text, Look.Honey)
    {
        Icon = "icons/video";
        Size = new(530, 194);
        Active = FirebaseRemoteConfigMgr.HasAds;
    }

    protected virtual bool IsOffered => AdsManager.I.IsRewardAvailable();

    protected sealed override void OnFrame()
    {
        if (Above<Canvas>()!.IsShown) Refresh();
    }

    /// <summary>In every frame in which it is seen.</summary>
    protected virtual void Refresh()
    {
        if (IsOffered != Interactable) Interactable = IsOffered;
    }
}
