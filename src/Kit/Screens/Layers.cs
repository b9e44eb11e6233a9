namespace Trillium.Kit;

/// <summary>The heights of all canvases, from the board up.</summary>
public static class Layers
{
    public const int Board = 0;
    /// <summary>The level's own bar and boosters, over the tiles.</summary>
    public const int BoardControls = 40;
    public const int States = 60;
    public const int Banner = 90;
    /// <summary>What flies into its place at home: under whatever the player opens meanwhile.</summary>
    public const int FlyIns = 95;
    public const int PopUps = 100;
    public const int BetweenPopUps = 10;
    public const int FlyingRewards = Overlay.LayerNumber;
    public const int Transition = 800;
    public const int Shield = 900;
    public const int Loading = 950;
    public const int Splash = 955;
    /// <summary>Something to read, such as the privacy policy: also over the splash.</summary>
    public const int Page = 960;
    /// <summary>What has to be known whatever is open.</summary>
    public const int Notice = 965;
    public const int Developer = 970;
}
