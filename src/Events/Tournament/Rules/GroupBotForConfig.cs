using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>The opponents of those who join at a certain time: the later, the faster they have to be.</summary>
public sealed record GroupBotForConfig
{
    /// <summary>Its last word, after "_", stands in notes.</summary>
    public string? GroupName { get; init; }

    /// <summary>They are for whoever joins when at most this share of the season is left.</summary>
    public float ActiveRate { get; init; }
    public BotConfigureForRemote[] BotConfigs { get => field ?? []; init; }

    [JsonIgnore]
    public bool IsValid =>
        ActiveRate is > 0 and <= 1 && BotConfigs is { Length: > 0 } && Array.TrueForAll(BotConfigs, bot => bot is { IsValid: true });

    /// <summary>The kinds of this many opponents, each as its place in the list: as many of a kind as its share says, the rest of the last.</summary>
    public IEnumerable<int> Share(int count) => BotConfigs
        .SelectMany((bot, kind) => Enumerable.Repeat(kind, (int)Math.Round(bot.ActiveRate * count)))
        .Concat(Enumerable.Repeat(BotConfigs.Length - 1, count)).Take(count);
}
