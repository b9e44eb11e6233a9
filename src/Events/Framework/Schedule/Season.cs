using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A season of a live event and the player's progress in it, stored as one value so that they always match.</summary>
/// <param name="Key">Name of the setting that configures the season.</param>
/// <param name="Config">Configuration that applies to the season; null for old seasons, of which only the dates are kept.</param>
sealed record Season<TConfig, TProgress>(string Key, DateTime Start, int Number, TConfig? Config, TProgress? Progress)
    where TConfig : DefaultEventConfig
{
    static readonly TimeSpan maxTimeZoneDifference = TimeSpan.FromDays(1);

    /// <summary>Whether this may be the wrong season, for example because the device's clock has begun it.</summary>
    public bool IsGuessed { get; init; }

    /// <summary>Whether the season is over for the player. It stays stored, because other devices may still be in it.</summary>
    public bool IsLeft { get; init; }

    /// <summary>Planned end when the player left the season; the maximum date if the event was disabled.</summary>
    public DateTime? LeftFor { get; init; }

    /// <summary>The number before the schedule was changed during the season; null if it was not.</summary>
    public int? OriginalNumber { get; init; }

    /// <summary>Number that decides what the seasons use in turn, such as animals. It stays the same if the schedule changes.</summary>
    [JsonIgnore] public int TurnNumber => OriginalNumber ?? Number;

    /// <summary>How often the player has started the season anew.</summary>
    public int Restarts { get; init; }

    /// <summary>Whether the player left the season before its end, which happens when the event is disabled.</summary>
    [JsonIgnore] public bool WasDisabled => LeftFor == DateTime.MaxValue;

    /// <summary>The end that was planned when the player left the season, or its start if the event was disabled. The season begins again only if the
    /// settings now give it a later end.</summary>
    [JsonIgnore] public DateTime? EndToExceed => WasDisabled ? Start : LeftFor ?? End;

    /// <summary>Identifies the season among the stored ones.</summary>
    [JsonIgnore] public string Name => Restarts == 0 ? $"{Key} {Start:s}" : $"{Key} {Start:s} {Restarts}";
    [JsonIgnore] public DateTime? End => Config?.GetSeasonEndDate(Number);

    /// <summary>Whether the season starts more than a day from now. A wrong clock has probably begun it.</summary>
    public bool IsInFuture(DateTime now) => Start > now + maxTimeZoneDifference;
}
