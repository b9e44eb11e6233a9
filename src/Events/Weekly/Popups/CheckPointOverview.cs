using Trillium.Engine;

namespace Trillium.Events;

/// <summary>Overview of all checkpoints on a horizontal line, with a chest at its end.</summary>
sealed class CheckPointOverview : Box
{
    const float Length = 680;

    public CheckPointOverview(RoadPosition position, int checkPointCount)
    {
        float GetX(float index) => Length * (index / Math.Max(1, checkPointCount - 1) - 0.5f);
        var walkedLength = GetX(Math.Min(position.Index + position.Fraction - 1, checkPointCount - 1)) - GetX(0);
        Children =
        [
            new Fill { Anchor = Anchor.Center, Size = new(Length, 8), Tint = "#D9C9A2" },
            new Fill { Anchor = Anchor.Center, Pivot = new(0, 0.5f), X = GetX(0), Size = new(MathF.Max(0, walkedLength), 8), Tint = "#5DB36A" },
        ];
        for (var i = 0; i < checkPointCount - 1; i++)
        {
            var (state, size) = i < position.Index ? ("done", 30) : i == position.Index ? ("active", 42) : ("to-come", 30);
            Add(new Image($"weekly/point-{state}") { Anchor = Anchor.Center, X = GetX(i), Size = new(size, size) });
        }
        Add(new Image(position.IsComplete ? "kit/chest-open" : "kit/chest-closed")
        {
            Anchor = Anchor.Center, X = GetX(checkPointCount - 1) + 10, Size = new(86, 86),
        });
    }
}
