namespace Trillium.Kit;

/// <summary>A feature's page of the home screen.</summary>
public sealed record HomeTab(TabType Tab, Func<HomePage> Build);
