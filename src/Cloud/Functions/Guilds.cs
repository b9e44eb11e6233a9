namespace Trillium.Cloud;

/// <summary>Teams and who belongs to them.</summary>
static class Guilds
{
    public const string Admin = "admin";

    public static Fields? MemberOf(Fields guild, string id) => guild.List("members").OfType<Fields>().FirstOrDefault(member => member.Text("uid") == id);
}
