namespace Trillium.Kit;

/// <summary>A feature's tab on the home screen, and a function that creates the page behind it.</summary>
public sealed record HomeTab(TabType Tab, Func<HomePage> BuildPage);
