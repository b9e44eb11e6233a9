using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A season with the player's progress. Both are stored as one value, so that progress and claimed rewards always match.</summary>
/// <param name="Key">Name of the setting that configures it.</param>
/// <param name="Config">Configuration that applies to it; null if it is no longer needed.</param>
sealed record Season<TConfig, TProgress>(string Key, DateTime Start, int Number, TConfig? Config, TProgress? Progress)
    where TConfig : DefaultEventConfig
{
    /// <summary>Upper limit of the difference between two time zones.</summary>
    static readonly TimeSpan maxTimeZoneDifference = TimeSpan.FromDays(1);

    /// <summary>Whether it began by the device's clock because no server had confirmed the date. Another season may be the right one.</summary>
    public bool IsGuessed { get; init; }

    /// <summary>Whether the player has left it. It is still stored, because the player's other devices may be in it.</summary>
    public bool IsLeft { get; init; }

    /// <summary>Planned end when the player left; the maximum date if the event was disabled before.</summary>
    public DateTime? LeftFor { get; init; }

    /// <summary>Number of times the player has started the season anew. Each start has a record of its own, so that no reward is paid
    /// twice.</summary>
    public int Restarts { get; init; }

    /// <summary>Whether the season ended early because the event was disabled.</summary>
    [JsonIgnore] public bool WasDisabled => LeftFor == DateTime.MaxValue;

    /// <summary>Planned end of a season that the player has left: it begins again if it now ends later. A disabled one counts as ended at its
    /// start.</summary>
    [JsonIgnore] public DateTime? PlannedEnd => WasDisabled ? Start : LeftFor ?? End;

    [JsonIgnore] public string Name => Restarts == 0 ? $"{Key} {Start:s}" : $"{Key} {Start:s} {Restarts}";
    [JsonIgnore] public DateTime? End => Config?.GetSeasonEndDate(Number);

    /// <summary>Whether it starts in the future, whatever the time zone. Only a wrong clock can have begun it.</summary>
    public bool IsInFuture(DateTime now) => Start > now + maxTimeZoneDifference;
}
