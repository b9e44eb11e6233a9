using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Turns what the window's mouse and keyboard do into the game's signals.</summary>
sealed class Listener
{
    static readonly (KeyboardKey Pressed, Key Key)[] keys =
    [
        (KeyboardKey.Escape, Key.Back), (KeyboardKey.Enter, Key.Enter), (KeyboardKey.KpEnter, Key.Enter), (KeyboardKey.Tab, Key.Tab),
        (KeyboardKey.Backspace, Key.Backspace), (KeyboardKey.Delete, Key.Delete),
        (KeyboardKey.Left, Key.Left), (KeyboardKey.Right, Key.Right), (KeyboardKey.Up, Key.Up), (KeyboardKey.Down, Key.Down),
        (KeyboardKey.Home, Key.Home), (KeyboardKey.End, Key.End),
    ];
    static readonly (KeyboardKey Pressed, Key Key)[] keysWithControl =
    [
        (KeyboardKey.A, Key.SelectAll), (KeyboardKey.C, Key.Copy), (KeyboardKey.X, Key.Cut), (KeyboardKey.V, Key.Paste),
    ];
    readonly StringBuilder typed = new();
    bool isHeld;

    public void Fill(Signals signals, Matrix3x2 toCanvas)
    {
        signals.Clear();
        ReadMouse(signals, toCanvas);
        signals.Shift = IsDown(KeyboardKey.LeftShift, KeyboardKey.RightShift);
        ReadKeys(signals, keys);
        if (IsDown(KeyboardKey.LeftControl, KeyboardKey.RightControl) || IsDown(KeyboardKey.LeftSuper, KeyboardKey.RightSuper))
            ReadKeys(signals, keysWithControl);
        signals.Typed = ReadText();
        signals.Wheel = Raylib.GetMouseWheelMoveV();
    }

    void ReadMouse(Signals signals, Matrix3x2 toCanvas)
    {
        var wasHeld = isHeld;
        isHeld = Raylib.IsMouseButtonDown(MouseButton.Left);
        if (!isHeld && !wasHeld && !Raylib.IsCursorOnScreen()) return;
        var phase = (wasHeld, isHeld) switch
        {
            (false, false) => FingerPhase.Hovering,
            (false, true) => FingerPhase.Began,
            (true, true) => FingerPhase.Held,
            // A window that loses the focus lets go of the button, too; that is no click.
            (true, false) => Raylib.IsWindowFocused() ? FingerPhase.Ended : FingerPhase.Cancelled,
        };
        signals.Fingers.Add(new(0, Vector2.Transform(Raylib.GetMousePosition(), toCanvas), phase));
    }

    static void ReadKeys(Signals signals, (KeyboardKey Pressed, Key Key)[] table)
    {
        foreach (var (pressed, key) in table)
            if (Raylib.IsKeyPressed(pressed) || Raylib.IsKeyPressedRepeat(pressed)) signals.Keys.Add(key);
    }

    string ReadText()
    {
        typed.Clear();
        while (Raylib.GetCharPressed() is var character and > 0)
            if (Rune.TryCreate(character, out var rune)) typed.Append(rune);
        return typed.Length == 0 ? "" : typed.ToString();
    }

    static bool IsDown(KeyboardKey left, KeyboardKey right) => Raylib.IsKeyDown(left) || Raylib.IsKeyDown(right);
}
