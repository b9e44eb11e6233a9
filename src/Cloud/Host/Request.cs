namespace Trillium.Cloud;

/// <summary>A message from a client in the host's queue.</summary>
/// <param name="Message">Null to report that the connection was closed.</param>
sealed record Request(Session Session, Fields? Message)
{
    /// <summary>The user for whom the request is executed, even if it is repeated later; null before the first attempt.</summary>
    public string? UserId { get; set; }
}
