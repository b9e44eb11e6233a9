using Trillium.Cloud;

namespace Trillium.Social;

/// <summary>A member of a team.</summary>
/// <param name="Name">Name in the player's profile.</param>
/// <param name="Level">Level in the leaderboard of players.</param>
/// <param name="HelpCount">Number of gifts that the member has sent to others since joining the team.</param>
public sealed record MemberInfo(string Uid, string Role, DateTimeOffset JoinedAt, string Name, int Level, int HelpCount)
{
    public const string Admin = "admin";

    public bool IsAdmin => Role == Admin;

    public static MemberInfo Read(Fields member) =>
        new(member.GetString("uid"), member.GetString("role"), (member.GetTimestamp("joinedAt") ?? default).Time,
        member.GetString("name"), (int)member.GetLong("level"), (int)member.GetLong("help"));
}
