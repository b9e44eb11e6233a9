using System.Text.Json.Serialization;

namespace Trillium.Events;

/// <summary>A check point of the week.</summary>
/// <param name="Mission">Number of ladybirds to find after the previous check point.</param>
/// <param name="Reward">Amount of the reward.</param>
/// <param name="Type">The reward's code.</param>
public readonly record struct CheckPointData(int Mission, int Reward, string Type)
{
    [JsonIgnore] public RewardData Pays => new(Type, Reward);
}
