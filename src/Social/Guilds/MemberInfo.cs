using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A player in a team, as they described themselves last.</summary>
/// <param name="Help">How often they have helped others.</param>
public sealed record MemberInfo(string Uid, string Role, DateTimeOffset JoinedAt, string Name, int Level, int Help)
{
    public const string Admin = "admin";

    public bool IsAdmin => Role == Admin;

    public static MemberInfo Read(Fields member) => new(member.Text("uid"), member.Text("role"), (member.Stamp("joinedAt") ?? default).Date,
        member.Text("name"), (int)member.Whole("level"), (int)member.Whole("help"));
}
