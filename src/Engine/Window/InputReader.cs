using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Turns what the window's mouse and keyboard do into the game's signals.</summary>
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

    /// <summary>Tells whether anything was done; a mouse that rests does nothing.</summary>
    public bool Fill(FrameInput signals, Matrix3x2 toCanvas)
    {
        signals.Clear();
        var isMoved = ReadMouse(signals, toCanvas);
        ReadKeys(signals);
        signals.Typed = ReadText();
        signals.Wheel = Raylib.GetMouseWheelMoveV();
        return isMoved || signals.Keys.Count > 0 || signals.Typed.Length > 0 || signals.Wheel != default;
    }

    bool ReadMouse(FrameInput signals, Matrix3x2 toCanvas)
    {
        var (wasHeld, was) = (isHeld, mouse);
        isHeld = Raylib.IsMouseButtonDown(MouseButton.Left);
        mouse = Raylib.GetMousePosition();
        if (!isHeld && !wasHeld && !Raylib.IsCursorOnScreen()) return false;
        var phase = (wasHeld, isHeld) switch
        {
            (false, false) => FingerPhase.Hovering,
            (false, true) => FingerPhase.Began,
            (true, true) => FingerPhase.Held,
            // A window that loses the focus lets go of the button, too; that is no click.
            (true, false) => Raylib.IsWindowFocused() ? FingerPhase.Ended : FingerPhase.Cancelled,
        };
        signals.Fingers.Add(new(0, Vector2.Transform(mouse, toCanvas), phase));
        return isHeld || wasHeld || mouse != was;
    }

    void ReadKeys(FrameInput signals)
    {
        pressed.Clear();
        while (Raylib.GetKeyPressed() is var key and > 0) pressed.Add((KeyboardKey)key);
        // The way back is gone once, however long its key is held.
        foreach (var (key, meaning) in keys)
            if (meaning != Key.Back && Raylib.IsKeyPressedRepeat(key)) pressed.Add(key);

        signals.Shift = Holds(KeyboardKey.LeftShift, KeyboardKey.RightShift);
        var control = Holds(KeyboardKey.LeftControl, KeyboardKey.RightControl) || Holds(KeyboardKey.LeftSuper, KeyboardKey.RightSuper);
        foreach (var key in pressed)
            if (keys.TryGetValue(key, out var meaning) || (control && keysWithControl.TryGetValue(key, out meaning))) signals.Keys.Add(meaning);
    }

    string ReadText()
    {
        typed.Clear();
        while (Raylib.GetCharPressed() is var character and > 0)
            if (Rune.TryCreate(character, out var rune)) typed.Append(rune);
        return typed.Length == 0 ? "" : typed.ToString();
    }

    /// <summary>Also when it was let go within the same frame.</summary>
    bool Holds(KeyboardKey left, KeyboardKey right) =>
        Raylib.IsKeyDown(left) || Raylib.IsKeyDown(right) || pressed.Contains(left) || pressed.Contains(right);
}
