using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A checkpoint on the month's road.</summary>
/// <param name="Missions">Missions to complete after the previous checkpoint.</param>
/// <param name="Free">For everyone.</param>
/// <param name="Vip">Additional rewards for owners of the pass.</param>
public sealed record MissionPassCheckPoint(PassMission[] Missions, Reward[] Free, Reward[] Vip)
{
    /// <summary>Steps from the previous checkpoint. Each star of a mission counts as one step.</summary>
    public int Target { get; } = (int)Math.Min(int.MaxValue, Missions.Sum(mission => (long)mission.Count));

    public bool ContentEquals(MissionPassCheckPoint other) =>
        Missions.SequenceEqual(other.Missions) && Free.SequenceEqual(other.Free) && Vip.SequenceEqual(other.Vip);
}
