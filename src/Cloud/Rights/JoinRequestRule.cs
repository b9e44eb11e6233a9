namespace Trillium.Cloud;

/// <summary>Applications and invitations: for the player they name, and for the head of the team.</summary>
sealed class RequestRule : Rule
{
    public override Query? Narrow(Caller caller, Query query) =>
        query.Conditions.Any(condition => condition.Field == "guildId") && caller.IsAdmin ? query.Where("guildId", caller.Guild)
            : query.Where("uid", caller.Id);

    public override bool MayRead(Caller caller, Document document) =>
        document.Fields.Text("uid") == caller.Id || (caller.IsAdmin && document.Fields.Text("guildId") == caller.Guild);
}
