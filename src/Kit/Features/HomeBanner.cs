namespace Trillium.Kit;

/// <summary>An offer above the play button on the home screen, accepted with one click.</summary>
public sealed record HomeBanner(string Text, string Picture, Func<bool> IsShown, Action Accept);
