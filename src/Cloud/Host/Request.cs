namespace Trillium.Cloud;

/// <summary>A client's message in the host's queue.</summary>
/// <param name="Message">Null to report that the connection was closed.</param>
sealed record Request(Session Session, Fields? Message)
{
    /// <summary>The user for whom the request is executed, even if the host has to try again later; null before the first attempt.</summary>
    public string? UserId { get; set; }
}
