using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>The messages of a channel that are stored on this device, so that only later changes have to be loaded.</summary>
sealed class ChatHistory(string channel)
{
    readonly Stored<ChatHistoryData> stored =
        new("SocialServices_ChatHistory_" + channel, new(channel, []), StorageScope.LocalProgress, SocialJson.Default);

    public IReadOnlyList<ChatMessage> Messages => stored.Value.Messages ?? [];

    /// <summary>Time of the latest new or changed message; null if there are none.</summary>
    public Timestamp? LastUpdated => Messages.Count == 0 ? null : Messages.Max(message => message.Updated);

    /// <summary>Adds new messages, replaces changed ones in place, and removes the oldest ones beyond the limit.</summary>
    public void Save(IEnumerable<ChatMessage> changes, int limit)
    {
        var all = Messages.ToDictionary(message => message.Id);
        foreach (var message in changes) all[message.Id] = message;
        stored.Value = new(channel, [.. all.Values.OrderBy(message => message.Created).TakeLast(limit)]);
    }

    public void Clear() => stored.Delete();
}
