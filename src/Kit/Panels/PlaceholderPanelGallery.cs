using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A gallery picture that shows the <see cref="PlaceholderPanel"/> for each reason.</summary>
static class PlaceholderPanelGallery
{
    public static void Register(Gallery gallery) => gallery.Add("kit-panes", CreatePanels);

    static Canvas CreatePanels() => new()
    {
        Children =
        [
            new Fill { Anchor = Anchor.Fill, Tint = "#DDEFC9" },
            .. Enum.GetValues<PlaceholderReason>().Index().Select(reason =>
            {
                var panel = new PlaceholderPanel { Position = new(reason.Index % 2 * 530 - 265, reason.Index / 2 * 474 + 240), Zoom = 0.42f };
                panel.Show(reason.Item, reason.Item == PlaceholderReason.Locked ? "Opens at level 21" : "");
                return panel;
            }),
        ],
    };
}
