namespace Trillium.Events;

/// <summary>The season that the player is in, or was in last.</summary>
/// <param name="Key">The name of its settings.</param>
/// <param name="Config">Null once the player has left it.</param>
sealed record Season<TConfig>(string Key, DateTime Start, int Number, TConfig? Config) where TConfig : DefaultEventConfig
{
    /// <summary>It began by the device's clock, while nobody had told the date: perhaps it is another one that runs.</summary>
    public bool IsGuessed { get; init; }
}
