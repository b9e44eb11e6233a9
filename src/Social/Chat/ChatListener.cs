using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Hears what is said in the channels that are listened to.</summary>
public sealed class ChatListener
{
    public static ChatListener I => Game.Current.Get(() => new ChatListener());

    /// <summary>Told the channel and all that is remembered of it, the oldest first: at the beginning, and after each change.</summary>
    public Action<string, IReadOnlyList<ChatMessage>>? OnGetPublicMessages { get; set; }
    public Action<string>? OnListened { get; set; }
    public Action<string>? OnIgnored { get; set; }
}
