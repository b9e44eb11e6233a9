namespace Trillium.Social;

/// <summary>A line of text on a page of the test screen, with buttons for its commands.</summary>
sealed record DemoLine(string Text, params (string Name, Action Run)[] Commands);
