namespace Trillium.Cloud;

/// <summary>Applications and invitations to teams. Visible to the player concerned and to the team's admin.</summary>
sealed class JoinRequestRule : AccessRule
{
    public override Query? Restrict(Caller caller, Query query) =>
        query.Conditions.Any(condition => condition.Field == "guildId") && caller.IsAdmin ? query.Where("guildId", caller.GuildId)
            : query.Where("uid", caller.Id);

    public override bool CanRead(Caller caller, Document document) =>
        document.Fields.GetString("uid") == caller.Id || (caller.IsAdmin && document.Fields.GetString("guildId") == caller.GuildId);
}
