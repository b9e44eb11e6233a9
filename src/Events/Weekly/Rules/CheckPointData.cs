using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A checkpoint of the weekly challenge.</summary>
/// <param name="Mission">Number of animals to find after the previous checkpoint.</param>
/// <param name="Reward">Amount of the reward.</param>
/// <param name="Type">The reward's code.</param>
public readonly record struct CheckPointData(int Mission, int Reward, string Type)
{
    [JsonIgnore] public RewardData RewardData => new(Type, Reward);
}
