using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>The chat of teams. Each team has a channel, whose name is the team's id.</summary>
public sealed class ChatManager
{
    /// <summary>Channel of the team whose messages are stored on this device, to find and delete them after the player has left it. Empty for
    /// none.</summary>
    static readonly Stored<string> storedChannel = new("chatChannel", "", StorageScope.LocalProgress);

    readonly Dictionary<string, IDisposable> subscriptions = [];

    public static ChatManager I => Game.Current.Get(() => new ChatManager());

    public bool IsListening(string channel) => subscriptions.ContainsKey(channel);

    /// <summary>Returns the latest messages that the cloud has sent, oldest first, also without a network.</summary>
    public IReadOnlyList<ChatMessage> GetHistory(string channel) => GetStoredHistory(channel).Value.Messages ?? [];

    /// <summary>Subscribes to a channel, at most until the player signs out, and raises the events of <see cref="ChatListener"/>.</summary>
    /// <param name="limit">Maximum number of messages to store on this device.</param>
    public void Listen(string channel, int limit = 50)
    {
        if (!FirebaseManager.IsInitialized || !LoginManager.IsLoggedIn)
        {
            Log.Info("FirestoreChat: Please Initialize first.");
            return;
        }
        if (IsListening(channel)) return;
        if (subscriptions.Count == 0) SocialListener.I.OnLoggedOut += StopListening;
        var query = new Query(Collection.UserChat).Where("channel", Comparison.Equal, channel).OrderBy("updatedAt", isDescending: true);
        subscriptions[channel] = FirestoreManager.I.ListenData(query with { Limit = limit }, found =>
        {
            ChatMessage[] messages = [.. found.Select(ChatMessage.Read).OrderBy(message => message.Created)];
            // Replace the whole history: messages that the cloud has deleted disappear here, too.
            GetStoredHistory(channel).Value = new(channel, messages);
            SafeCall.Raise("A listener to the chat", ChatListener.I.OnGetPublicMessages, handler => handler(channel, messages));
        });
        SafeCall.Raise("A listener to the chat", ChatListener.I.OnListened, handler => handler(channel));
    }

    public void StopListening(string channel)
    {
        if (!subscriptions.Remove(channel, out var subscription)) return;
        subscription.Dispose();
        if (subscriptions.Count == 0) SocialListener.I.OnLoggedOut -= StopListening;
        SafeCall.Raise("A listener to the chat", ChatListener.I.OnIgnored, handler => handler(channel));
    }

    public void StopListening()
    {
        foreach (var channel in subscriptions.Keys.ToList()) StopListening(channel);
    }

    /// <summary>Sends a message to a team's chat. It appears in the history when the channel's subscription reports it.</summary>
    /// <param name="lifetime">How long the cloud should keep the message. The cloud's own limit may be shorter.</param>
    public void SendPublicMessage(ChatMessage message, TimeSpan lifetime, Action<Answer<string>>? callback = null) =>
        FirestoreManager.I.Send(Collection.UserChat, message.Write(), lifetime, callback);

    /// <summary>Changes the text of a message that the player has sent.</summary>
    public void UpdatePublicMessage(ChatMessage message, Action<Answer<string>>? callback = null) =>
        FirestoreManager.I.UpdateData(Collection.UserChat, message.Id, message.Write(), callback);

    /// <summary>Deletes the messages stored on this device.</summary>
    public void ClearHistory(string channel) => GetStoredHistory(channel).Delete();

    /// <summary>Deletes the messages of the player's previous team from this device.</summary>
    /// <param name="channel">The current team's channel; empty for none.</param>
    public void KeepOnlyHistory(string channel)
    {
        if (storedChannel.Value == channel) return;
        ClearHistory(storedChannel.Value);
        storedChannel.Value = channel;
    }

    static Stored<ChatHistoryData> GetStoredHistory(string channel) =>
        new("SocialServices_ChatHistory_" + channel, new(channel, []), StorageScope.LocalProgress, SocialJson.Default);
}
