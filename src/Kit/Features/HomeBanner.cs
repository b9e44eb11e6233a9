namespace Trillium.Kit;

/// <summary>What a feature offers above the large button at home, to be had with one press.</summary>
public sealed record HomeBanner(string Text, string Picture, Func<bool> IsShown, Action Accept);
