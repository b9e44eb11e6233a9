namespace Trillium.Cloud;

/// <summary>A client's message, as the host processes it.</summary>
/// <param name="Message">Null if the connection was closed.</param>
sealed record Request(Session Session, Fields? Message)
{
    /// <summary>The user at the first attempt. It stays the same when the request is processed again.</summary>
    public string? UserId { get; set; }
}
