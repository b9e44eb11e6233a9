namespace Trillium.Events;

/// <summary>How far the player has come on the way through the week.</summary>
/// <param name="Index">The check point that is being filled; after the last one, how many there are.</param>
/// <param name="Current">How many ladybirds it has.</param>
/// <param name="Target">How many it asks for; 0 when all are full.</param>
public readonly record struct WeekPosition(int Index, int Current, int Target)
{
    public bool IsComplete => Target == 0;

    public float Share => IsComplete ? 1 : (float)Current / Target;
}
