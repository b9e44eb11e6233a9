using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A point on the month's road.</summary>
/// <param name="Missions">What lies between it and the one before it.</param>
/// <param name="Free">For everyone.</param>
/// <param name="Vip">For those who hold the pass.</param>
public sealed record MissionPassCheckPoint(PassMission[] Missions, Reward[] Free, Reward[] Vip)
{
    /// <summary>How many steps it lies after the one before it; each thing to be brought is one, too.</summary>
    public int Target { get; } = (int)Math.Min(int.MaxValue, Missions.Sum(mission => (long)mission.Count));

    public bool IsLike(MissionPassCheckPoint other) =>
        Missions.SequenceEqual(other.Missions) && Free.SequenceEqual(other.Free) && Vip.SequenceEqual(other.Vip);
}
