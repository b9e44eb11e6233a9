namespace Trillium.Board;

/// <summary>What three of a booster cost, and how that is told.</summary>
/// <param name="Event">Sent when they are bought.</param>
/// <param name="Placement">Where a video is watched for one of it; null for none.</param>
public sealed record BoosterOffer(int Price, string Event, string Reason, string? Placement = null)
{
    public const int Amount = 3;
}
