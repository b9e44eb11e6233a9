using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Button above the play button with a feature's invitation, which a click accepts.</summary>
sealed class BannerButton : PushButton
{
    HomeBanner? shownBanner;

    public BannerButton() : base("", Look.Berry)
    {
        (Size, Active) = (new(338, 124), false);
        Clicked += () =>
        {
            shownBanner?.Accept();
            Refresh();
        };
    }

    public void Refresh()
    {
        var previous = shownBanner;
        shownBanner = Features.I.Collect(feature => feature.Banner is { } banner && banner.IsShown() ? banner : null).FirstOrDefault();
        Active = shownBanner is not null;
        if (shownBanner is null) return;
        (Text, Icon) = (shownBanner.Text, shownBanner.Picture);
        if (previous is null) this.Appear();
    }
}
