using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Events of the subscribed channels.</summary>
public sealed class ChatListener
{
    public static ChatListener I => Game.Current.Get(() => new ChatListener());

    /// <summary>Raised with the channel and all its stored messages, oldest first: at the beginning and after each change.</summary>
    public Action<string, IReadOnlyList<ChatMessage>>? OnGetPublicMessages { get; set; }
    public Action<string>? OnListened { get; set; }
    public Action<string>? OnIgnored { get; set; }
}
