using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A player's application to a team, or an invitation to one.</summary>
/// <param name="InviterId">Id of the member who has invited the player; empty for an application.</param>
public sealed record GuildApplication(string Id, string GuildId, string Uid, string InviterId)
{
    public static GuildApplication Read(Document request) =>
        new(request.Id, request.Fields.GetString("guildId"), request.Fields.GetString("uid"), request.Fields.GetString("inviteBy"));
}
