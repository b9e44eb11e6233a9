using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A season and all that the player has in it: one value, so that it cannot part, and what is paid of it is marked in it.</summary>
/// <param name="Key">The name of its settings.</param>
/// <param name="Config">The settings under which it began.</param>
sealed record Season<TConfig, TProgress>(string Key, DateTime Start, int Number, TConfig? Config, TProgress? Progress)
    where TConfig : DefaultEventConfig
{
    /// <summary>Time zones lie no further apart.</summary>
    static readonly TimeSpan farthestZone = TimeSpan.FromDays(1);

    /// <summary>It began by the device's clock, while nobody had told the date: perhaps it is another one that runs.</summary>
    public bool IsGuessed { get; init; }

    /// <summary>The player has left it. It is kept for other devices, which may still be in it.</summary>
    public bool IsLeft { get; init; }

    /// <summary>Until when it was to last then: it begins again only if it lasts longer.</summary>
    public DateTime? LeftFor { get; init; }

    /// <summary>The same of all that were left. Once an earlier version had forgotten the settings of an old one it no longer knew that.</summary>
    [JsonIgnore] public DateTime? LastsUntil => Config is null && LeftFor == DateTime.MaxValue ? Start : LeftFor ?? End;

    [JsonIgnore] public string Name => $"{Key} {Start:s}";
    [JsonIgnore] public DateTime? End => Config?.GetSeasonEndDate(Number);

    /// <summary>Only a wrong clock can have begun it.</summary>
    public bool IsAhead(DateTime now) => Start > now + farthestZone;
}
