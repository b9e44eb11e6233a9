namespace Trillium.Ads;

/// <summary>How the ad units of a format load: all side by side, or one after the other from the dearest down.</summary>
enum AdStrategy { Parallel, Waterfall }
