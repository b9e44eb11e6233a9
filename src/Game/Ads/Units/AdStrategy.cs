namespace Trillium.Ads;

/// <summary>How the ad units of a format are asked for an ad: all at once, or one after the other in the order of the settings.</summary>
enum AdStrategy { Parallel, Waterfall }
