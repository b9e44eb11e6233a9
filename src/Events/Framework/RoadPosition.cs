namespace Trillium.Events;

/// <summary>The player's position in a series of checkpoints.</summary>
/// <param name="Index">Index of the next checkpoint; the number of checkpoints if all are complete.</param>
/// <param name="Current">Progress towards the next checkpoint.</param>
/// <param name="Target">Progress that the next checkpoint requires; 0 if all are complete.</param>
public readonly record struct RoadPosition(int Index, int Current, int Target)
{
    public bool IsComplete => Target == 0;

    public float Fraction => IsComplete ? 1 : (float)Current / Target;

    /// <summary>Returns the player's position after this total progress.</summary>
    /// <param name="targets">Progress that each checkpoint requires after the previous one.</param>
    public static RoadPosition After(int progress, IEnumerable<int> targets)
    {
        var index = 0;
        foreach (var target in targets)
        {
            if (progress < target) return new(index, progress, target);
            progress -= target;
            index++;
        }
        return new(index, 0, 0);
    }
}
