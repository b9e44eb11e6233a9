namespace Trillium.Cloud;

/// <summary>Rejects a request: nothing of it is written, and the client receives the reason.</summary>
public sealed class RequestRejectedException(string reason) : Exception(reason);
