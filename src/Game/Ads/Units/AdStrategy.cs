namespace Trillium.Ads;

/// <summary>How the ad units of a format load: all at once, or one after the other from the highest price down.</summary>
enum AdStrategy { Parallel, Waterfall }
