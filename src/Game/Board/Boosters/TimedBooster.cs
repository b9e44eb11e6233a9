using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A helper in levels that the player has for a time instead of by number.</summary>
public sealed class TimedBooster : TimedReward
{
    public static readonly TimedBooster ExtraTime = new() { Key = "extraTime", Code = "ETime", RequiredLevel = 20, Icon = "icons/clock" };
    public static readonly TimedBooster Thunder = new() { Key = "thunder", Code = "TTime", RequiredLevel = 15, Icon = "icons/thunder" };

    public static IReadOnlyList<TimedBooster> All { get; } = [ExtraTime, Thunder];

    public required int RequiredLevel { get; init; }
}
