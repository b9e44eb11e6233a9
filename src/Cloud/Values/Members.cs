namespace Trillium.Cloud;

/// <summary>The members in a team's document.</summary>
static class Members
{
    /// <summary>The role of the member who leads the team.</summary>
    public const string AdminRole = "admin";

    public static IEnumerable<Fields> GetAll(Fields guild) => guild.GetList("members").OfType<Fields>();

    public static Fields? Find(Fields guild, string id) => GetAll(guild).FirstOrDefault(member => member.GetString("uid") == id);

    /// <summary>Returns the team with changed fields of one member.</summary>
    public static Fields Update(Fields guild, string id, Fields change) => guild.Merge(new()
    {
        ["members"] = GetAll(guild).Select(member => (object?)(member.GetString("uid") == id ? member.Merge(change) : member)).ToList(),
    });

    /// <summary>Returns the id of the member who leads the team; empty if there is none.</summary>
    public static string GetAdminId(Fields guild) =>
        GetAll(guild).FirstOrDefault(member => member.GetString("role") == AdminRole)?.GetString("uid") ?? "";
}
