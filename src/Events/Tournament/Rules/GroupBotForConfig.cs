using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>The kinds of opponents for players who join at a certain time of the race.</summary>
public sealed record GroupBotForConfig
{
    /// <summary>Name of the group. Only the part after the last "_" is sent with tracking events.</summary>
    public string? GroupName { get; init; }

    /// <summary>The group is for players who join when at most this fraction of the season is left.</summary>
    public float ActiveRate { get; init; }
    public BotConfigureForRemote[] BotConfigs { get => field ?? []; init; }

    /// <summary>Reason why the group is invalid, for the log; null if it is valid.</summary>
    [JsonIgnore]
    public string? ValidationError =>
        ActiveRate is not (> 0 and <= 1) ? "activeRate must be above 0 and at most 1"
        : BotConfigs.Length == 0 ? "botConfigs is missing"
        : DefaultEventConfig.FindError("botConfigs", BotConfigs, bot => bot is null ? "there is nothing" : bot.ValidationError);

    /// <summary>Returns the kind of each opponent, as an index into <see cref="BotConfigs"/>.</summary>
    public IEnumerable<int> AssignKinds(int count) => BotConfigs
        .SelectMany((bot, kindIndex) => Enumerable.Repeat(kindIndex, (int)Math.Round(bot.ActiveRate * count)))
        .Concat(Enumerable.Repeat(BotConfigs.Length - 1, count)).Take(count);
}
