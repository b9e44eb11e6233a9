using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>What a month's road asks for and gives.</summary>
public sealed class MissionPassEventConfig : DefaultEventConfig
{
    /// <summary>The level, as the player sees it, from which on there is a road.</summary>
    public int LevelRequired { get; init; }

    public CheckPointEntry[] Checkpoints { get => field ?? []; init; }

    /// <summary>Names, words and the bank; null when all of it is as usual.</summary>
    public MissionPassConfigData? Data { get; init; }

    /// <summary>The same, read and checked.</summary>
    [JsonIgnore] public PassPlan Plan => field ??= new(Checkpoints, Data);

    [JsonIgnore]
    public override string? Fault => base.Fault ?? (LevelRequired <= 0 ? "levelRequired is required" : Plan.Fault);
}
