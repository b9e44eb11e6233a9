using System.Text.Json.Serialization;
using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A chat message, which can also request a gift.</summary>
public sealed record ChatMessage
{
    public string Id { get => field ?? ""; init; }

    /// <summary>Id of the team whose members see the message.</summary>
    public string Channel { get => field ?? ""; init; }
    public string Sender { get => field ?? ""; init; }
    public string Message { get => field ?? ""; init; }

    /// <summary>In seconds since 1970, like the other times. <see cref="CreatedNanoseconds"/> contains the fraction.</summary>
    public long CreatedAt { get; init; }
    public int CreatedNanoseconds { get; init; }
    public long UpdatedAt { get; init; }
    public int UpdatedNanoseconds { get; init; }
    /// <summary>When the message expires, in seconds since 1970. The cloud then deletes it.</summary>
    public long Ttl { get; init; }

    /// <summary>"normal", "notification", or "donate_" followed by the requested gift.</summary>
    public string TypeChat { get => field ?? ""; init; }

    /// <summary>Whether the message asks the other members for help, for example for a gift.</summary>
    public bool IsPublic { get; init; }
    /// <summary>Number of players who have helped.</summary>
    public int Donated { get; init; }

    /// <summary>Ids of the players who have helped.</summary>
    [JsonPropertyName("IDMemberDonate")] public string[] Donors { get => field ?? []; init; }

    [JsonIgnore] public Timestamp Created => new(CreatedAt, CreatedNanoseconds);
    [JsonIgnore] public Timestamp Updated => new(UpdatedAt, UpdatedNanoseconds);

    public static ChatMessage Read(Document message)
    {
        var fields = message.Fields;
        var (created, updated) = (fields.GetTimestamp("createdAt") ?? default, fields.GetTimestamp("updatedAt") ?? default);
        return new()
        {
            Id = message.Id,
            Channel = fields.GetString("channel"),
            Sender = fields.GetString("sender"),
            Message = fields.GetString("message"),
            CreatedAt = created.Seconds,
            CreatedNanoseconds = created.Nanoseconds,
            UpdatedAt = updated.Seconds,
            UpdatedNanoseconds = updated.Nanoseconds,
            Ttl = (fields.GetTimestamp("ttl") ?? default).Seconds,
            TypeChat = fields.GetString("typeChat"),
            IsPublic = fields.GetBool("isPublic"),
            Donated = (int)fields.GetLong("donated"),
            Donors = [.. fields.GetList("idMemberDonate").OfType<string>()],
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
