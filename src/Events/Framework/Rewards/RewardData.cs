using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A reward as settings and stored records have it: its code and how much of it.</summary>
public readonly record struct RewardData(string Type, int Amount)
{
    /// <summary>What of a table can be given, equal kinds together, in the order in which the kinds are shown. All else is left out, with a line
    /// in the log.</summary>
    public static Reward[] Read(IEnumerable<RewardData>? table)
    {
        var amounts = new Dictionary<RewardKind, int>();
        foreach (var (type, amount) in table ?? [])
        {
            if (amount <= 0) Log.Warn($"{amount} of \"{type}\" is no reward");
            else if (Rewards.I.Find(type ?? "") is { } kind) amounts[kind] = amounts.GetValueOrDefault(kind) + amount;
        }
        return [.. Rewards.I.Kinds.Where(amounts.ContainsKey).Select(kind => new Reward(kind, amounts[kind]))];
    }
}
