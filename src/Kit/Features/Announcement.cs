using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Announces a new feature, such as an event that the player's level has just unlocked.</summary>
public sealed record Announcement(Stored<bool> WasAnnounced, Func<bool> IsReady);
