using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Shows a feature's invitation above the play button. One press accepts it.</summary>
sealed class BannerButton : PushButton
{
    HomeBanner? shown;

    public BannerButton() : base("", Look.Berry)
    {
        (Size, Active) = (new(338, 124), false);
        Clicked += () =>
        {
            shown?.Accept();
            Refresh();
        };
    }

    public void Refresh()
    {
        var previous = shown;
        shown = Features.I.Collect(feature => feature.Banner is { } banner && banner.IsShown() ? banner : null).FirstOrDefault();
        Active = shown is not null;
        if (shown is null) return;
        (Text, Icon) = (shown.Text, shown.Picture);
        if (previous is null) this.Appear();
    }
}
