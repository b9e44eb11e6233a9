using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A season of a live event with the player's progress. Both are stored as one value, so that progress and claimed rewards always
/// match.</summary>
/// <param name="Key">Name of the setting that configures the season.</param>
/// <param name="Config">Configuration that applies to the season; null for old seasons, of which only the dates are kept.</param>
sealed record Season<TConfig, TProgress>(string Key, DateTime Start, int Number, TConfig? Config, TProgress? Progress)
    where TConfig : DefaultEventConfig
{
    /// <summary>Upper limit of the difference between two time zones.</summary>
    static readonly TimeSpan maxTimeZoneDifference = TimeSpan.FromDays(1);

    /// <summary>Whether the device's clock has begun the season, because no server had confirmed the date. It may be the wrong season.</summary>
    public bool IsGuessed { get; init; }

    /// <summary>Whether the season is over for the player. It is still stored, because the player's other devices may be in it.</summary>
    public bool IsLeft { get; init; }

    /// <summary>End that was planned when the player left the season; the maximum date if they left because the event was disabled.</summary>
    public DateTime? LeftFor { get; init; }

    /// <summary>How often the player has started the season anew. Each start is stored separately, so that no reward is paid twice.</summary>
    public int Restarts { get; init; }

    /// <summary>Whether the season ended early because the event was disabled.</summary>
    [JsonIgnore] public bool WasDisabled => LeftFor == DateTime.MaxValue;

    /// <summary>End that was planned when the player left the season, which begins again if it now ends later. The start for a disabled season, so
    /// that it can always begin again.</summary>
    [JsonIgnore] public DateTime? PlannedEnd => WasDisabled ? Start : LeftFor ?? End;

    /// <summary>Identifies the season among the stored ones.</summary>
    [JsonIgnore] public string Name => Restarts == 0 ? $"{Key} {Start:s}" : $"{Key} {Start:s} {Restarts}";
    [JsonIgnore] public DateTime? End => Config?.GetSeasonEndDate(Number);

    /// <summary>Whether the season starts in the future in every time zone. Only a wrong clock can have begun it.</summary>
    public bool IsInFuture(DateTime now) => Start > now + maxTimeZoneDifference;
}
