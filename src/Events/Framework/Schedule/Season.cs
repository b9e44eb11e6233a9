using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A season of a live event and the player's progress in it, stored as one value so that they always match.</summary>
/// <param name="Key">Name of the setting that configures the season.</param>
/// <param name="Config">Configuration that applies to the season; null for old seasons, of which only the dates are kept.</param>
sealed record Season<TConfig, TProgress>(string Key, DateTime Start, int Number, TConfig? Config, TProgress? Progress)
    where TConfig : DefaultEventConfig
{
    /// <summary>Tolerance for differences between time zones.</summary>
    static readonly TimeSpan maxTimeZoneDifference = TimeSpan.FromDays(1);

    /// <summary>Whether this may be the wrong season, for example because the device's clock has begun it. It is checked once a server has confirmed
    /// the date.</summary>
    public bool IsGuessed { get; init; }

    /// <summary>Whether the season is over for the player. It is still stored, because the player's other devices may be in it.</summary>
    public bool IsLeft { get; init; }

    /// <summary>End that was planned when the player left the season; the maximum date if they left because the event was disabled.</summary>
    public DateTime? LeftFor { get; init; }

    /// <summary>How often the player has started the season anew. Each start is stored separately, so that no reward is paid twice.</summary>
    public int Restarts { get; init; }

    /// <summary>Whether the season ended early because the event was disabled.</summary>
    [JsonIgnore] public bool WasDisabled => LeftFor == DateTime.MaxValue;

    /// <summary>Planned end when the player left the season. A later end in the settings lets it begin again. If the event was disabled, this is the
    /// start date, so that any end is later.</summary>
    [JsonIgnore] public DateTime? PlannedEnd => WasDisabled ? Start : LeftFor ?? End;

    /// <summary>Identifies the season among the stored ones.</summary>
    [JsonIgnore] public string Name => Restarts == 0 ? $"{Key} {Start:s}" : $"{Key} {Start:s} {Restarts}";
    [JsonIgnore] public DateTime? End => Config?.GetSeasonEndDate(Number);

    /// <summary>Whether the season starts more than a day from now. If so, it was probably begun by a wrong clock, not in another time
    /// zone.</summary>
    public bool IsInFuture(DateTime now) => Start > now + maxTimeZoneDifference;
}
