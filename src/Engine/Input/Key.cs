namespace Trillium.Engine;

/// <summary>The keys that have a function. Characters arrive as typed text.</summary>
public enum Key
{
    Back, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown, SelectAll, Copy, Cut, Paste,
}
