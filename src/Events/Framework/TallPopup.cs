using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A popup of full height: the banner ad is hidden while it is open.</summary>
public abstract class TallPopup : PopUp
{
    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        IGameEventManager.I.SetEnableBannerAds(false);
    }

    public override void OnExit(bool isAnimated)
    {
        base.OnExit(isAnimated);
        IGameEventManager.I.SetEnableBannerAds(true);
    }
}
