namespace Trillium.Cloud;

/// <summary>Ends a request that may not be: nothing of it is written, and the caller hears why.</summary>
public sealed class Refusal(string reason) : Exception(reason);
