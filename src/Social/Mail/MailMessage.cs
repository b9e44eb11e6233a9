using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A mail from one player to another.</summary>
/// <param name="Uid">Id of the recipient.</param>
public sealed record MailMessage(string Uid, string Message)
{
    public string Id { get; init; } = "";

    /// <summary>Set by the cloud, like the name.</summary>
    public string Sender { get; init; } = "";
    public string Name { get; init; } = "";
    public DateTimeOffset CreatedAt { get; init; }

    public IReadOnlyList<GiftMail> GiftMails { get; init; } = [];

    /// <summary>The chat message that has requested the gifts. The cloud accepts gifts only for such a request, and counts them there.</summary>
    public string Ask { get; init; } = "";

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
            Ask = fields.GetString("ask"),
        };
    }

    public Fields Write()
    {
        Fields fields = new() { ["uid"] = Uid, ["message"] = Message };
        if (Ask.Length > 0) fields["ask"] = Ask;
        if (GiftMails.Count > 0) fields["GiftMails"] = new List<object?>(GiftMails.Select(gift => gift.Write()));
        return fields;
    }
}
