namespace Trillium.Social;

/// <summary>The messages of a channel that the device has seen last, the oldest first.</summary>
public sealed record ChatHistoryData(string Channel, ChatMessage[] Messages);
