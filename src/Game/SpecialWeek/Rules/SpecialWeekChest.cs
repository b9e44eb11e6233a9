using Trillium.Kit;

namespace Trillium.SpecialWeek;

/// <summary>The content of a feast's chests, one for each day. The same for all feasts.</summary>
public static class SpecialWeekChest
{
    /// <summary>Codes and amounts of the rewards for each day.</summary>
    public static readonly IReadOnlyList<(string? Code, int Amount)[]> All =
    [
        [("C", 50), ("M", 1)],
        [("C", 60), ("U", 2)],
        [("C", 80), ("S", 1)],
        [("C", 100), ("E", 1)],
        [("C", 150), ("M", 1), ("S", 2)],
        [("C", 100), ("U", 3)],
        [("C", 120), ("M", 2)],
        [("C", 140), ("E", 1), ("S", 1)],
        [("C", 160), ("M", 2), ("U", 2)],
        [("C", 500), ("M", 2), ("E", 2)],
    ];

    /// <param name="day">Day of the feast, counted from 0.</param>
    public static Reward[] GetRewards(int day) => Rewards.I.Read(All[day]);
}
