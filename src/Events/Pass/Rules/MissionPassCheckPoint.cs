using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A checkpoint on the road of the mission pass.</summary>
/// <param name="Missions">Missions to complete after the previous checkpoint.</param>
/// <param name="Free">Rewards for everyone.</param>
/// <param name="Vip">Additional rewards for owners of the pass.</param>
public sealed record MissionPassCheckPoint(PassMission[] Missions, Reward[] Free, Reward[] Vip)
{
    /// <summary>Number of steps from the previous checkpoint. Each star that a mission requires counts as one step.</summary>
    public int Target { get; } = (int)Math.Min(int.MaxValue, Missions.Sum(mission => (long)mission.Count));

    public bool ContentEquals(MissionPassCheckPoint other) =>
        Missions.SequenceEqual(other.Missions) && Free.SequenceEqual(other.Free) && Vip.SequenceEqual(other.Vip);
}
