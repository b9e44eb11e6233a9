using System.Globalization;
using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A team.</summary>
/// <param name="Document">Where a further page of teams goes on.</param>
public sealed record GuildInfo(string Id, string Name, string Description, Document Document)
{
    public string BadgeId { get; init; } = "0";

    /// <summary>The lowest level with which one can join.</summary>
    public int LevelRequire { get; init; }

    /// <summary>Whoever applies is a member at once.</summary>
    public bool IsPublic { get; init; } = true;
    public string Country { get; init; } = "";
    public IReadOnlyList<MemberInfo> Members { get; init; } = [];

    public static GuildInfo Read(Document guild)
    {
        var fields = guild.Fields;
        return new(guild.Id, fields.Text("name"), fields.Text("description"), guild)
        {
            BadgeId = fields.Text("badgeId", "0"),
            LevelRequire = int.TryParse(fields.Text("levelRequire"), CultureInfo.InvariantCulture, out var level) ? level : 0,
            IsPublic = fields.Flag("isPublic"),
            Country = fields.Text("country"),
            Members = [.. fields.List("members").OfType<Fields>().Select(MemberInfo.Read)],
        };
    }
}
