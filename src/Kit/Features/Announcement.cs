using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Announces a feature at most once, after a won level, if <paramref name="IsReady"/> returns true.</summary>
public sealed record Announcement(Stored<bool> WasAnnounced, Func<bool> IsReady);
