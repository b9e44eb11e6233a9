using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Shows for how many videos the player can still get coins today. Hidden if there are none.</summary>
public sealed class VideosLeftSign : Skin
{
    readonly Label label = new("", Look.SmallText with { Size = 30 }) { Anchor = Anchor.Center, Y = -2 };

    public VideosLeftSign() : base("kit/label")
    {
        Size = new(124, 52);
        Add(label);
        Refresh();
    }

    public void Refresh()
    {
        Active = VideoCoins.VideosLeft > 0;
        label.Text = $"{VideoCoins.VideosLeft} left";
    }
}
