namespace Trillium.Cloud;

/// <summary>Who belongs to a team, as the team's document lists them.</summary>
static class Members
{
    /// <summary>The role of the one who leads.</summary>
    public const string Admin = "admin";

    public static IEnumerable<Fields> Of(Fields guild) => guild.List("members").OfType<Fields>();

    public static Fields? Find(Fields guild, string id) => Of(guild).FirstOrDefault(member => member.Text("uid") == id);

    /// <summary>Empty without one.</summary>
    public static string HeadOf(Fields guild) => Of(guild).FirstOrDefault(member => member.Text("role") == Admin)?.Text("uid") ?? "";
}
