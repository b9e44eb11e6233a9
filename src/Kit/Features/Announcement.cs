using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Announces a feature once: at the end of a level, as soon as <paramref name="IsReady"/> returns true.</summary>
public sealed record Announcement(Stored<bool> WasAnnounced, Func<bool> IsReady);
