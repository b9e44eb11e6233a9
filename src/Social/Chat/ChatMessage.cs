using System.Text.Json.Serialization;
using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A line of a team's chat, or an ask for help.</summary>
public sealed record ChatMessage
{
    public string Id { get => field ?? ""; init; }

    /// <summary>The team's id.</summary>
    public string Channel { get => field ?? ""; init; }
    public string Sender { get => field ?? ""; init; }
    public string Message { get => field ?? ""; init; }

    /// <summary>In seconds since 1970, as the other times; the rest is told by <see cref="CreatedNanoseconds"/>.</summary>
    public long CreatedAt { get; init; }
    public int CreatedNanoseconds { get; init; }
    public long UpdatedAt { get; init; }
    public int UpdatedNanoseconds { get; init; }
    public long Ttl { get; init; }

    /// <summary>"normal", "notification", or "donate_" and what is asked for.</summary>
    public string TypeChat { get => field ?? ""; init; }

    /// <summary>Others can help.</summary>
    public bool IsPublic { get; init; }
    public int Donated { get; init; }

    /// <summary>Who has helped.</summary>
    [JsonPropertyName("IDMemberDonate")] public string[] Donors { get => field ?? []; init; }

    [JsonIgnore] public Stamp Created => new(CreatedAt, CreatedNanoseconds);
    [JsonIgnore] public Stamp Updated => new(UpdatedAt, UpdatedNanoseconds);

    public static ChatMessage Read(Document message)
    {
        var fields = message.Fields;
        var (created, updated) = (fields.Stamp("createdAt") ?? default, fields.Stamp("updatedAt") ?? default);
        return new()
        {
            Id = message.Id,
            Channel = fields.Text("channel"),
            Sender = fields.Text("sender"),
            Message = fields.Text("message"),
            CreatedAt = created.Seconds,
            CreatedNanoseconds = created.Nanoseconds,
            UpdatedAt = updated.Seconds,
            UpdatedNanoseconds = updated.Nanoseconds,
            Ttl = (fields.Stamp("ttl") ?? default).Seconds,
            TypeChat = fields.Text("typeChat"),
            IsPublic = fields.Flag("isPublic"),
            Donated = (int)fields.Whole("donated"),
            Donors = [.. fields.List("idMemberDonate").OfType<string>()],
        };
    }

    public Fields Write() => new()
    {
        ["channel"] = Channel,
        ["message"] = Message,
        ["typeChat"] = TypeChat,
        ["isPublic"] = IsPublic,
        ["donated"] = (long)Donated,
        ["idMemberDonate"] = new List<object?>(Donors),
        ["updatedAt"] = Marker.Now,
    };
}
