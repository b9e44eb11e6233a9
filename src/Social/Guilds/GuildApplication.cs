using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A player who wants to join a team, or is wanted there.</summary>
/// <param name="InviteBy">The member who invited them; empty when they asked themselves.</param>
public sealed record GuildApplication(string Id, string GuildId, string Uid, string InviteBy)
{
    public static GuildApplication Read(Document request) =>
        new(request.Id, request.Fields.Text("guildId"), request.Fields.Text("uid"), request.Fields.Text("inviteBy"));
}
