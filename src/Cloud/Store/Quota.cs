namespace Trillium.Cloud;

/// <summary>How many documents of a collection the same owner can have. A further one replaces the earliest, so that nobody can fill the database,
/// and deleting an owner's documents never takes long.</summary>
/// <param name="OwnerField">The field that contains the owner's id, with an index.</param>
sealed record Quota(string Collection, string OwnerField, int MaxDocuments)
{
    static readonly ILookup<string, Quota> all = new Quota[]
    {
        new(Collections.Token, "account", 20),
        new(Collections.SavedAnswer, "account", 100),
        new(Collections.Application, "uid", 50),
        new(Collections.Application, "guildId", 100),
        new(Collections.Invitation, "uid", 50),
        new(Collections.Invitation, "guildId", 100),
        new(Collections.GuildBan, "guildId", 500),
    }.ToLookup(quota => quota.Collection);

    public static IEnumerable<Quota> Get(string collection) => all[collection];
}
