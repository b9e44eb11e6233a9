namespace Trillium.Engine;

/// <summary>The keys the game listens to; characters arrive as typed text.</summary>
public enum Key
{
    Back, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, SelectAll, Copy, Cut, Paste,
}
