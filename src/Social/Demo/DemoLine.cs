namespace Trillium.Social;

/// <summary>A line on a page of the test screen, with its commands.</summary>
sealed record DemoLine(string Text, params (string Name, Action Do)[] Commands);
