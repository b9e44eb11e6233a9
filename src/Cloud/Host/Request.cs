namespace Trillium.Cloud;

/// <summary>One message of a device on its way through the host.</summary>
/// <param name="Message">Null when the line was closed.</param>
sealed record Request(Session Session, Fields? Message)
{
    /// <summary>Who asked. It stays so when the request has to be worked on twice.</summary>
    public string? UserId { get; set; }
}
