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
        [KeyboardKey.Home] = Key.Home, [KeyboardKey.End] = Key.End, [KeyboardKey.PageUp] = Key.PageUp, [KeyboardKey.PageDown] = Key.PageDown,
    };
    static readonly Dictionary<KeyboardKey, Key> keysWithControl = new()
    {
        [KeyboardKey.A] = Key.SelectAll, [KeyboardKey.C] = Key.Copy, [KeyboardKey.X] = Key.Cut, [KeyboardKey.V] = Key.Paste,
    };
    readonly List<KeyboardKey> pressedKeys = [];
    readonly StringBuilder typedText = new();
    bool isButtonHeld;
    Vector2 mousePosition;

    /// <summary>Returns whether there was any input.</summary>
    public bool Fill(FrameInput input, Matrix3x2 toCanvas)
    {
        input.Clear();
        var hasMouseInput = ReadMouse(input, toCanvas);
        ReadKeys(input);
        input.TypedText = ReadText();
        input.Wheel = Raylib.GetMouseWheelMoveV();
        input.IsInBackground = !Raylib.IsWindowFocused();
        return hasMouseInput || input.Keys.Count > 0 || input.TypedText.Length > 0 || input.Wheel != default;
    }

    /// <summary>Returns whether the mouse has moved in the window, or its left button is held or was released.</summary>
    bool ReadMouse(FrameInput input, Matrix3x2 toCanvas)
    {
        var (wasButtonHeld, previousPosition) = (isButtonHeld, mousePosition);
        isButtonHeld = Raylib.IsMouseButtonDown(MouseButton.Left);
        mousePosition = Raylib.GetMousePosition();
        if (!isButtonHeld && !wasButtonHeld && !Raylib.IsCursorOnScreen()) return false;
        var phase = (wasButtonHeld, isButtonHeld) switch
        {
            (false, false) => FingerPhase.Hovering,
            (false, true) => FingerPhase.Began,
            (true, true) => FingerPhase.Held,
            // raylib also reports a release when the window loses the focus. That must not click anything.
            (true, false) => Raylib.IsWindowFocused() ? FingerPhase.Ended : FingerPhase.Cancelled,
        };
        input.Fingers.Add(new(0, Vector2.Transform(mousePosition, toCanvas), phase));
        return isButtonHeld || wasButtonHeld || mousePosition != previousPosition;
    }

    void ReadKeys(FrameInput input)
    {
        pressedKeys.Clear();
        while (Raylib.GetKeyPressed() is var key and > 0) pressedKeys.Add((KeyboardKey)key);
        // Held keys repeat, except the back key: it would close one popup after another.
        foreach (var (key, meaning) in keys)
            if (meaning != Key.Back && Raylib.IsKeyPressedRepeat(key)) pressedKeys.Add(key);

        input.Shift = IsHeld(KeyboardKey.LeftShift, KeyboardKey.RightShift);
        var isControlHeld = IsHeld(KeyboardKey.LeftControl, KeyboardKey.RightControl) || IsHeld(KeyboardKey.LeftSuper, KeyboardKey.RightSuper);
        foreach (var key in pressedKeys)
            if (keys.TryGetValue(key, out var meaning) || (isControlHeld && keysWithControl.TryGetValue(key, out meaning))) input.Keys.Add(meaning);
    }

    string ReadText()
    {
        typedText.Clear();
        while (Raylib.GetCharPressed() is var character and > 0)
            if (Rune.TryCreate(character, out var rune)) typedText.Append(rune);
        return typedText.Length == 0 ? "" : typedText.ToString();
    }

    /// <summary>Returns whether one of two keys was held at any time during this frame.</summary>
    bool IsHeld(KeyboardKey left, KeyboardKey right) => IsHeld(left) || IsHeld(right);

    bool IsHeld(KeyboardKey key) => Raylib.IsKeyDown(key) || Raylib.IsKeyReleased(key) || pressedKeys.Contains(key);
}
