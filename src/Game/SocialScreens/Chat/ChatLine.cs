using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A line of the team's chat. Lines are equal if their ids are, so that lists keep a line whose state changes.</summary>
/// <param name="Sender">Id of the member who has written the line or sent the gift.</param>
sealed record ChatLine(string Id, ChatKind Kind, string Sender, string Text, DateTimeOffset Date)
{
    /// <summary>Id in the cloud, for a line created on this device.</summary>
    public string CloudId { get; init; } = "";

    /// <summary>Date of the previous line, for a line created on this device.</summary>
    public DateTimeOffset PreviousDate { get; init; }

    /// <summary>Whether the line has not reached the cloud yet.</summary>
    public bool IsSending { get; init; }

    /// <summary>Whether sending has failed. A press sends the line again.</summary>
    public bool HasFailed { get; init; }

    /// <summary>Ids of the members who have fulfilled the request.</summary>
    public IReadOnlyList<string> Helpers { get; init; } = [];

    /// <summary>The requested or received gift.</summary>
    public TeamGift? Gift { get; init; }

    /// <summary>The mail that contains the received gift.</summary>
    public MailMessage? Mail { get; init; }

    public bool Equals(ChatLine? other) => other?.Id == Id;
    public override int GetHashCode() => Id.GetHashCode();
}
