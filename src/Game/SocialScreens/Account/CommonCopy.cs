namespace Trillium.SocialScreens;

/// <summary>What a device and the cloud had in common last.</summary>
/// <param name="Print">Tells whether anything has changed since.</param>
public sealed record CommonCopy(string Account, string Version, string Print, int Level)
{
    public static CommonCopy None { get; } = new("", "", "", 0);
}
