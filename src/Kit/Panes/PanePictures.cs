using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The pane in each of its situations.</summary>
static class PanePictures
{
    public static void Register(Gallery gallery) => gallery.Add("kit-panes", Panes);

    static Canvas Panes() => new()
    {
        Children =
        [
            new Fill { Anchor = Anchor.Fill, Tint = "#DDEFC9" },
            .. Enum.GetValues<Situation>().Index().Select(each =>
            {
                var pane = new SituationPane { Position = new(each.Index % 2 * 530 - 265, each.Index / 2 * 474 + 240), Zoom = 0.42f };
                pane.Show(each.Item, each.Item == Situation.Locked ? "Opens at level 21" : "");
                return pane;
            }),
        ],
    };
}
