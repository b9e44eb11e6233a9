using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>What players of a team say to each other. A channel is named by the team's id.</summary>
public sealed class ChatManager
{
    readonly Dictionary<string, IDisposable> channels = [];

    public static ChatManager I => Game.Current.Get(() => new ChatManager());

    public bool IsListening(string channel) => channels.ContainsKey(channel);

    /// <summary>What the device remembers of a channel, the oldest first.</summary>
    public IReadOnlyList<ChatMessage> HistoryOf(string channel) => new ChatHistory(channel).Messages;

    /// <summary>Tells <see cref="ChatListener"/> what is said, until the player signs out.</summary>
    /// <param name="limit">How many messages are remembered.</param>
    public void Listen(string channel, int limit = 50)
    {
        if (!FirebaseManager.IsInitialized || !LoginManager.IsLoggedIn)
        {
            Log.Info("FirestoreChat: Please Initialize first.");
            return;
        }
        if (IsListening(channel)) return;
        if (channels.Count == 0) SocialListener.I.OnLoggedOut += StopListening;
        var history = new ChatHistory(channel);
        var query = new Query(Collection.UserChat).Where("channel", Comparison.Equal, channel);
        if (history.LastUpdated is { } last) query = query.Where("updatedAt", Comparison.Greater, last);
        query = query.OrderBy("updatedAt", isDescending: true) with { Limit = limit };
        channels[channel] = FirestoreManager.I.ListenData(query, found =>
        {
            history.Save(found.Select(ChatMessage.Read), limit);
            Guard.Tell("A listener to the chat", ChatListener.I.OnGetPublicMessages, told => told(channel, history.Messages));
        });
        Guard.Tell("A listener to the chat", ChatListener.I.OnListened, told => told(channel));
    }

    public void StopListening(string channel)
    {
        if (!channels.Remove(channel, out var listening)) return;
        listening.Dispose();
        if (channels.Count == 0) SocialListener.I.OnLoggedOut -= StopListening;
        Guard.Tell("A listener to the chat", ChatListener.I.OnIgnored, told => told(channel));
    }

    public void StopListening()
    {
        foreach (var channel in channels.Keys.ToList()) StopListening(channel);
    }

    /// <summary>The message is seen like all others: when it comes back through its channel.</summary>
    /// <param name="life">After it the cloud forgets the message.</param>
    public void SendPublicMessage(ChatMessage message, TimeSpan life, Action<Answer<string>>? callback = null) =>
        FirestoreManager.I.Send(Collection.UserChat, message.Write(), life, callback);

    /// <summary>Only its sender can change the words; others can add their help.</summary>
    public void UpdatePublicMessage(ChatMessage message, Action<Answer<string>>? callback = null) =>
        FirestoreManager.I.UpdateData(Collection.UserChat, message.Id, message.Write(), callback);

    /// <summary>Forgets what the device remembers of a channel.</summary>
    public void ClearHistory(string channel) => new ChatHistory(channel).Clear();
}
