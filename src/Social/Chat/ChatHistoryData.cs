namespace Trillium.Social;

/// <summary>The latest messages of a channel on this device, oldest first.</summary>
public sealed record ChatHistoryData(string Channel, ChatMessage[] Messages);
