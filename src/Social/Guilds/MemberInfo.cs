using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A member of a team, with their last known name and level.</summary>
/// <param name="HelpCount">Number of gifts that the member has sent to others since joining the team.</param>
public sealed record MemberInfo(string Uid, string Role, DateTimeOffset JoinedAt, string Name, int Level, int HelpCount)
{
    public const string Admin = "admin";

    public bool IsAdmin => Role == Admin;

    public static MemberInfo Read(Fields member) =>
        new(member.GetString("uid"), member.GetString("role"), (member.GetTimestamp("joinedAt") ?? default).Time,
        member.GetString("name"), (int)member.GetLong("level"), (int)member.GetLong("help"));
}
