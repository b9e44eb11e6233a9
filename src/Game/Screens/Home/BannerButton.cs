using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Stands on the large button while a feature invites the player, who accepts with one press.</summary>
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
        var former = shown;
        shown = Features.I.Ask(feature => feature.Banner is { } banner && banner.IsShown() ? banner : null).FirstOrDefault();
        Active = shown is not null;
        if (shown is null) return;
        (Text, Icon) = (shown.Text, shown.Picture);
        if (former is null) this.Appear();
    }
}
