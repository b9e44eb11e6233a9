using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A line of the team's chat. It stays the same line whatever becomes of it.</summary>
/// <param name="Speaker">The id of who has written, asked or given.</param>
sealed record ChatLine(string Id, ChatKind Kind, string Speaker, string Text, DateTimeOffset Date)
{
    /// <summary>What the cloud calls it, where the device has named it first.</summary>
    public string SentAs { get; init; } = "";

    /// <summary>When the last line before it was written, where the player has just written it.</summary>
    public DateTimeOffset After { get; init; }

    /// <summary>Still on its way to the others.</summary>
    public bool IsSending { get; init; }

    /// <summary>It never got there; a press sends it again.</summary>
    public bool HasFailed { get; init; }

    /// <summary>Who has helped already, where the line is an ask.</summary>
    public IReadOnlyList<string> Helpers { get; init; } = [];

    /// <summary>What is asked for, or given.</summary>
    public TeamGift? About { get; init; }

    /// <summary>In which it has come, where the line is a gift.</summary>
    public MailMessage? Mail { get; init; }

    public bool Equals(ChatLine? other) => other?.Id == Id;
    public override int GetHashCode() => Id.GetHashCode();
}
