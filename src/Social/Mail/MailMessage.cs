using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A mail from one player to another.</summary>
/// <param name="Uid">Who gets it.</param>
public sealed record MailMessage(string Uid, string Message)
{
    public string Id { get; init; } = "";

    /// <summary>The cloud knows who sends; it fills in both.</summary>
    public string Sender { get; init; } = "";
    public string Name { get; init; } = "";
    public DateTimeOffset CreatedAt { get; init; }

    public IReadOnlyList<GiftMail> GiftMails { get; init; } = [];

    /// <summary>The chat message that asked for the gifts: they are only sent together with their mark there.</summary>
    public string Ask { get; init; } = "";

    public static MailMessage Read(Document mail)
    {
        var fields = mail.Fields;
        return new(fields.Text("uid"), fields.Text("message"))
        {
            Id = mail.Id,
            Sender = fields.Text("sender"),
            Name = fields.Text("name"),
            CreatedAt = (fields.Stamp("createdAt") ?? default).Date,
            GiftMails = [.. fields.List("GiftMails").OfType<Fields>().Select(GiftMail.Read)],
            Ask = fields.Text("ask"),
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
