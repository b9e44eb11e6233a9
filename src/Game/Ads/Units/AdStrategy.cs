namespace Trillium.Ads;

/// <summary>How the ad units of a format are asked for an ad: all at once, or one after the other from the highest minimum price down.</summary>
enum AdStrategy { Parallel, Waterfall }
