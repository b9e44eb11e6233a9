using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A point on the month's road.</summary>
/// <param name="Target">How many steps it lies after the one before it.</param>
/// <param name="Free">For everyone.</param>
/// <param name="Vip">For those who hold the pass.</param>
public sealed record MissionPassCheckPoint(int Target, Reward[] Free, Reward[] Vip);
