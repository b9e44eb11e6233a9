namespace Trillium.Kit;

/// <summary>A feature's tab on the home screen.</summary>
public sealed record HomeTab(TabType Tab, Func<HomePage> Build);
