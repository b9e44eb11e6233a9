using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Converts mouse and keyboard input of the window to a <see cref="FrameInput"/>.</summary>
sealed class InputReader
{
    static readonly Dictionary<KeyboardKey, Key> keys = new()
    {
        [KeyboardKey.Escape] = Key.Back, [KeyboardKey.Enter] = Key.Enter, [KeyboardKey.KpEnter] = Key.Enter, [KeyboardKey.Tab] = Key.Tab,
        [KeyboardKey.Backspace] = Key.Backspace, [KeyboardKey.Delete] = Key.Delete,
        [KeyboardKey.Left] = Key.Left, [KeyboardKey.Right] = Key.Right, [KeyboardKey.Up] = Key.Up, [KeyboardKey.Down] = Key.Down,
        [KeyboardKey.Home] = Key.Home, [KeyboardKey.End] = Key.End,
    };
    static readonly Dictionary<KeyboardKey, Key> keysWithControl = new()
    {
        [KeyboardKey.A] = Key.SelectAll, [KeyboardKey.C] = Key.Copy, [KeyboardKey.X] = Key.Cut, [KeyboardKey.V] = Key.Paste,
    };
    readonly List<KeyboardKey> pressed = [];
    readonly StringBuilder typed = new();
    bool isHeld;
    Vector2 mouse;

    /// <summary>Returns whether there was any input. A resting mouse does not count.</summary>
    public bool Fill(FrameInput input, Matrix3x2 toCanvas)
    {
        input.Clear();
        var isMoved = ReadMouse(input, toCanvas);
        ReadKeys(input);
        input.Typed = ReadText();
        input.Wheel = Raylib.GetMouseWheelMoveV();
        return isMoved || input.Keys.Count > 0 || input.Typed.Length > 0 || input.Wheel != default;
    }

    /// <summary>Returns whether the mouse has moved, or its button is held or was released.</summary>
    bool ReadMouse(FrameInput input, Matrix3x2 toCanvas)
    {
        var (wasHeld, previousMouse) = (isHeld, mouse);
        isHeld = Raylib.IsMouseButtonDown(MouseButton.Left);
        mouse = Raylib.GetMousePosition();
        if (!isHeld && !wasHeld && !Raylib.IsCursorOnScreen()) return false;
        var phase = (wasHeld, isHeld) switch
        {
            (false, false) => FingerPhase.Hovering,
            (false, true) => FingerPhase.Began,
            (true, true) => FingerPhase.Held,
            // raylib also releases the button when the window loses the focus. That is not a click.
            (true, false) => Raylib.IsWindowFocused() ? FingerPhase.Ended : FingerPhase.Cancelled,
        };
        input.Fingers.Add(new(0, Vector2.Transform(mouse, toCanvas), phase));
        return isHeld || wasHeld || mouse != previousMouse;
    }

    void ReadKeys(FrameInput input)
    {
        pressed.Clear();
        while (Raylib.GetKeyPressed() is var key and > 0) pressed.Add((KeyboardKey)key);
        // Holding the back key does not repeat it.
        foreach (var (key, meaning) in keys)
            if (meaning != Key.Back && Raylib.IsKeyPressedRepeat(key)) pressed.Add(key);

        input.Shift = IsHeld(KeyboardKey.LeftShift, KeyboardKey.RightShift);
        var control = IsHeld(KeyboardKey.LeftControl, KeyboardKey.RightControl) || IsHeld(KeyboardKey.LeftSuper, KeyboardKey.RightSuper);
        foreach (var key in pressed)
            if (keys.TryGetValue(key, out var meaning) || (control && keysWithControl.TryGetValue(key, out meaning))) input.Keys.Add(meaning);
    }

    string ReadText()
    {
        typed.Clear();
        while (Raylib.GetCharPressed() is var character and > 0)
            if (Rune.TryCreate(character, out var rune)) typed.Append(rune);
        return typed.Length == 0 ? "" : typed.ToString();
    }

    /// <summary>Also true if the key was released within the same frame.</summary>
    bool IsHeld(KeyboardKey left, KeyboardKey right) =>
        Raylib.IsKeyDown(left) || Raylib.IsKeyDown(right) || pressed.Contains(left) || pressed.Contains(right);
}
