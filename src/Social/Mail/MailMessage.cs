using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A mail from one player to another.</summary>
/// <param name="Uid">Id of the recipient.</param>
public sealed record MailMessage(string Uid, string Message)
{
    public string Id { get; init; } = "";

    /// <summary>Id of the sender, which the cloud sets.</summary>
    public string Sender { get; init; } = "";
    /// <summary>Name of the sender.</summary>
    public string Name { get; init; } = "";
    public DateTimeOffset CreatedAt { get; init; }

    /// <summary>The gifts that are sent with this mail.</summary>
    public IReadOnlyList<GiftMail> GiftMails { get; init; } = [];

    /// <summary>Id of the chat message that has requested the gifts. The cloud accepts gifts only for such a request.</summary>
    public string RequestId { get; init; } = "";

    public static MailMessage Read(Document mail)
    {
        var fields = mail.Fields;
        return new(fields.GetString("uid"), fields.GetString("message"))
        {
            Id = mail.Id,
            Sender = fields.GetString("sender"),
            Name = fields.GetString("name"),
            CreatedAt = (fields.GetTimestamp("createdAt") ?? default).Time,
            GiftMails = [.. fields.GetList("GiftMails").OfType<Fields>().Select(GiftMail.Read)],
            RequestId = fields.GetString("ask"),
        };
    }

    public Fields Write()
    {
        Fields fields = new() { ["uid"] = Uid, ["message"] = Message };
        if (RequestId.Length > 0) fields["ask"] = RequestId;
        if (GiftMails.Count > 0) fields["GiftMails"] = new List<object?>(GiftMails.Select(gift => gift.Write()));
        return fields;
    }
}
