namespace Trillium.Board;

/// <summary>The boosters of a level, in the order of their buttons' numbers.</summary>
public enum PUType
{
    Undo = 0,
    Shuffle = 1,
    Hint = 2,
    ExtraSlot = 3,
}
