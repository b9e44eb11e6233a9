namespace Trillium.Cloud;

/// <summary>A client's message in the host's queue.</summary>
/// <param name="Message">Null to report that the connection was closed.</param>
sealed record Request(Session Session, Fields? Message)
{
    /// <summary>The user who was signed in at the first attempt, so that a retry runs for the same user. Null before the first attempt.</summary>
    public string? UserId { get; set; }
}
