namespace Trillium.Cloud;

/// <param name="SerializedQuery">The client's query, kept as JSON: parsed, it could take far more memory than the client has sent.</param>
/// <param name="LiveQuery">The live query for the documents that the client may see; null if there is none.</param>
sealed record ServerSubscription(byte[] SerializedQuery, LiveQuery? LiveQuery);
