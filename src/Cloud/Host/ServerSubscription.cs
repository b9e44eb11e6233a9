namespace Trillium.Cloud;

/// <param name="SerializedQuery">The client's query as JSON, which takes no more memory than was sent. A parsed query can.</param>
/// <param name="LiveQuery">The part of the query that the client may see; null if there is none.</param>
sealed record ServerSubscription(byte[] SerializedQuery, LiveQuery? LiveQuery);
