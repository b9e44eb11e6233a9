namespace Trillium.Events;

/// <summary>How far the player has come along a row of check points.</summary>
/// <param name="Index">The check point that is being filled; after the last one, how many there are.</param>
/// <param name="Current">How much of it is done.</param>
/// <param name="Target">How much it asks for; 0 when all are full.</param>
public readonly record struct RoadPosition(int Index, int Current, int Target)
{
    public bool IsComplete => Target == 0;

    public float Share => IsComplete ? 1 : (float)Current / Target;

    /// <summary>Where somebody stands who has done this much.</summary>
    /// <param name="targets">What each check point asks for, after the one before it.</param>
    public static RoadPosition After(int done, IEnumerable<int> targets)
    {
        var index = 0;
        foreach (var target in targets)
        {
            if (done < target) return new(index, done, target);
            done -= target;
            index++;
        }
        return new(index, 0, 0);
    }
}
