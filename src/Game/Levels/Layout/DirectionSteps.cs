namespace Trillium.Levels;

public static class DirectionSteps
{
    /// <summary>The way to the next cell on this side. Row 0 is the lowest on the screen, so up counts upwards.</summary>
    public static (int X, int Y) Step(this Direction direction) => direction switch
    {
        Direction.Up => (0, 1),
        Direction.Right => (1, 0),
        Direction.Down => (0, -1),
        Direction.Left => (-1, 0),
        _ => (0, 0),
    };
}
