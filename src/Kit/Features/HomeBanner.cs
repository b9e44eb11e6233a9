namespace Trillium.Kit;

/// <summary>A feature's offer or invitation above the play button on the home screen, accepted with one click.</summary>
public sealed record HomeBanner(string Text, string Picture, Func<bool> IsShown, Action Accept);
