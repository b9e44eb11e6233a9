namespace Trillium.Levels;

public static class DirectionSteps
{
    /// <summary>Returns the offset to the next cell in this direction. Row 0 is at the bottom of the screen.</summary>
    public static (int X, int Y) Step(this Direction direction) => direction switch
    {
        Direction.Up => (0, 1),
        Direction.Right => (1, 0),
        Direction.Down => (0, -1),
        Direction.Left => (-1, 0),
        _ => (0, 0),
    };
}
