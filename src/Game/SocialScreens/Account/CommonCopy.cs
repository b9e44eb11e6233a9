namespace Trillium.SocialScreens;

/// <summary>What a device and the cloud had in common last, as a former version of the game wrote it down:
/// only the names of the two copies.</summary>
/// <param name="Version">The cloud's.</param>
/// <param name="Print">The device's.</param>
public sealed record CommonCopy(string Version, string Print);
