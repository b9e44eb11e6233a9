using System.Globalization;
using System.Text.RegularExpressions;
using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>What one day gives.</summary>
/// <param name="Rewards">Each as its code and how much of it: "C,150". The best stands first, for a small cell shows only that.</param>
/// <param name="HasReward">Whether a video doubles it.</param>
public sealed partial record RewardList(string[] Rewards, bool HasReward)
{
    public Reward[] All => [.. Rewards.Select(Read).OfType<Reward>()];

    /// <summary>Null for what nobody can be given.</summary>
    public static Reward? Read(string? text)
    {
        if (text is null || !Format().IsMatch(text)) return null;
        var (code, amount) = (text[..text.IndexOf(',')], text[(text.IndexOf(',') + 1)..]);
        return int.TryParse(amount, NumberStyles.None, CultureInfo.InvariantCulture, out var quantity) && quantity > 0
            && Kit.Rewards.I.Find(code) is { } kind ? new(kind, quantity) : null;
    }

    [GeneratedRegex("^[a-zA-Z0-9]{1,20},[0-9]{1,20}\\z")]
    private static partial Regex Format();
}
