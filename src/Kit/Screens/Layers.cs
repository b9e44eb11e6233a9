using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Drawing order of the canvases. Higher ones are drawn later.</summary>
public static class Layers
{
    public const int Board = 0;
    /// <summary>The level's bar and boosters, above the tiles.</summary>
    public const int BoardControls = 40;
    /// <summary>Full screens other than the level.</summary>
    public const int States = 60;
    /// <summary>The ad banner, audio ads, and the countdown to an ad.</summary>
    public const int Banner = 90;
    /// <summary>Collected items that fly across the home screen, below popups that the player opens meanwhile.</summary>
    public const int FlyIns = 95;
    public const int PopUps = 100;
    /// <summary>Distance between the layers of two popups. Their backgrounds lie between them.</summary>
    public const int PopUpDistance = 10;
    public const int FlyingRewards = 700;
    public const int Transition = 800;
    public const int Shield = 900;
    public const int Loading = 950;
    public const int Splash = 955;
    /// <summary>Pages such as the privacy policy, which must be visible above the splash screen.</summary>
    public const int Page = 960;
    /// <summary>Messages that must be visible above all screens of the game.</summary>
    public const int Notice = 965;
    public const int Developer = 970;

    /// <summary>Returns the layer on which a node is drawn.</summary>
    public static int Find(Node node)
    {
        var canvas = node.FindParent<Canvas>();
        while (canvas is { Layer: null }) canvas = canvas.FindParent<Canvas>();
        return canvas?.Layer ?? 0;
    }
}
