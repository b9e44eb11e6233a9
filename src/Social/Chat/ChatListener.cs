using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Events of the chat channels to which <see cref="ChatManager"/> is subscribed.</summary>
public sealed class ChatListener
{
    public static ChatListener I => Game.Current.Get(() => new ChatListener());

    /// <summary>Raised with the channel and all its messages on this device, oldest first: once after subscribing, then after each change.</summary>
    public Action<string, IReadOnlyList<ChatMessage>>? OnGetPublicMessages { get; set; }
    /// <summary>Raised with the channel when the subscription to it has begun.</summary>
    public Action<string>? OnListened { get; set; }
    /// <summary>Raised with the channel when the subscription to it has ended.</summary>
    public Action<string>? OnIgnored { get; set; }
}
