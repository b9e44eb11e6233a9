namespace Trillium.Levels;

/// <summary>A side of a cell as seen on the screen.</summary>
public enum Direction
{
    Up = 0,
    Right = 1,
    Down = 2,
    Left = 3,
}
