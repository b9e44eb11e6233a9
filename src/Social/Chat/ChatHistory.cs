using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>What was said in a channel. It outlives the run, so that only what is new has to be fetched.</summary>
sealed class ChatHistory(string channel)
{
    readonly Stored<ChatHistoryData> kept =
        new("SocialServices_ChatHistory_" + channel, new(channel, []), Fate.Progress, SocialJson.Default);

    public IReadOnlyList<ChatMessage> Messages => kept.Value.Messages ?? [];

    /// <summary>When the last of them was written or changed; null while there are none.</summary>
    public Stamp? LastUpdated => Messages.Count == 0 ? null : Messages.Max(message => message.Updated);

    /// <summary>Adds what is new, puts what has changed in its former place, and lets the oldest go.</summary>
    public void Save(IEnumerable<ChatMessage> news, int limit)
    {
        var all = Messages.ToDictionary(message => message.Id);
        foreach (var message in news) all[message.Id] = message;
        kept.Value = new(channel, [.. all.Values.OrderBy(message => message.Created).TakeLast(limit)]);
    }

    public void Clear() => kept.Delete();
}
