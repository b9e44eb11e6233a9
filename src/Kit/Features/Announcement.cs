using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Something new that waits at home, such as an event that the player's level has just opened.</summary>
public sealed record News(Stored<bool> WasAnnounced, Func<bool> IsReady);
