using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A line of the team's chat. Lines with the same id are equal, so that the list recognizes a line that has changed.</summary>
/// <param name="Sender">Id of the member who has written the line or sent the gift.</param>
/// <param name="Text">Text of the line; for a gift, the sender's name.</param>
sealed record ChatLine(string Id, ChatKind Kind, string Sender, string Text, DateTimeOffset Date)
{
    /// <summary>For a sent line that the cloud has not sent back yet, its id in the cloud; otherwise empty.</summary>
    public string CloudId { get; init; } = "";

    /// <summary>For a line that the cloud has not sent back yet, the date of the newest message before it. Helps to recognize the line when it
    /// arrives.</summary>
    public DateTimeOffset PreviousDate { get; init; }

    /// <summary>Whether the line is being sent to the cloud.</summary>
    public bool IsSending { get; init; }

    /// <summary>Whether sending has failed. A press sends the line again.</summary>
    public bool HasFailed { get; init; }

    /// <summary>For a gift request, the ids of the members who have sent the gift.</summary>
    public IReadOnlyList<string> HelperIds { get; init; } = [];

    /// <summary>The requested or received gift; null for other lines.</summary>
    public TeamGift? Gift { get; init; }

    /// <summary>The mail that contains the received gift; null for other lines.</summary>
    public MailMessage? Mail { get; init; }

    public bool Equals(ChatLine? other) => other?.Id == Id;
    public override int GetHashCode() => Id.GetHashCode();
}
