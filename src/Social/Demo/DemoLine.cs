namespace Trillium.Social;

/// <summary>Something that a page of the testers' bench shows, and what can be done with it.</summary>
sealed record DemoLine(string Text, params (string Name, Action Do)[] Commands);
