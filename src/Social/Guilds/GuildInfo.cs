using System.Globalization;
using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A team and its members. The cloud calls teams guilds.</summary>
/// <param name="Document">The team's document in the cloud, by which the next page of teams can be requested.</param>
public sealed record GuildInfo(string Id, string Name, string Description, Document Document)
{
    public string BadgeId { get; init; } = "0";

    /// <summary>The minimum level of new members.</summary>
    public int RequiredLevel { get; init; }

    /// <summary>Whether players can join without an application.</summary>
    public bool IsPublic { get; init; } = true;
    public string Country { get; init; } = "";
    public IReadOnlyList<MemberInfo> Members { get; init; } = [];

    /// <summary>Whether the team will soon be deleted if this member leaves. Neighbours, the simulated players, leave within hours, too, unless one
    /// of them has founded the team.</summary>
    public bool IsDeletedWithout(string memberId) =>
        Members.All(member => member.Uid == memberId || (Ids.IsNeighbour(member.Uid) && !IsFoundedByNeighbour));

    /// <summary>Also true for teams of earlier versions, which recorded no founder.</summary>
    bool IsFoundedByNeighbour => Ids.IsNeighbour(Document.Fields.GetString("founder", "n"));

    public static GuildInfo Read(Document guild)
    {
        var fields = guild.Fields;
        return new(guild.Id, fields.GetString("name"), fields.GetString("description"), guild)
        {
            BadgeId = fields.GetString("badgeId", "0"),
            RequiredLevel = int.TryParse(fields.GetString("levelRequire"), CultureInfo.InvariantCulture, out var level) ? level : 0,
            IsPublic = fields.GetBool("isPublic"),
            Country = fields.GetString("country"),
            Members = [.. fields.GetList("members").OfType<Fields>().Select(MemberInfo.Read)],
        };
    }
}
