using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Delays mouse messages on Windows, so that each frame gets at most one press or release of the left button. Replaces the procedure that
/// receives the window's messages.</summary>
sealed class WindowsEventQueue : EventQueue
{
    const uint MouseMove = 0x200, LeftButtonUp = 0x202;
    const uint AnyInput = 0x4FF, IncludeUnreadInput = 4;
    const int WindowProcedureIndex = -4;

    readonly nint window, originalProcedure;
    /// <summary>Keeps the delegate alive: the garbage collector does not know that Windows calls it.</summary>
    readonly Procedure procedure;
    readonly Queue<(uint Message, nint Keys, nint Position)> delayed = new();
    bool hasButtonChanged;

    public WindowsEventQueue(nint window)
    {
        (this.window, procedure) = (window, ReceiveMessage);
        originalProcedure = SetWindowLongPtrW(window, WindowProcedureIndex, Marshal.GetFunctionPointerForDelegate(procedure));
    }

    delegate nint Procedure(nint window, uint message, nint wParam, nint lParam);

    public override void Wait(TimeSpan timeout)
    {
        if (delayed.Count == 0) MsgWaitForMultipleObjectsEx(0, 0, (uint)Math.Ceiling(timeout.TotalMilliseconds), AnyInput, IncludeUnreadInput);
    }

    /// <summary>Forwards the delayed messages, up to and including the next press or release of the left button.</summary>
    public override void DelayEvents()
    {
        hasButtonChanged = false;
        while (!hasButtonChanged && delayed.TryDequeue(out var next)) Forward(next.Message, next.Keys, next.Position);
    }

    nint ReceiveMessage(nint window, uint message, nint wParam, nint lParam)
    {
        if (message is < MouseMove or > LeftButtonUp) return CallWindowProcW(originalProcedure, window, message, wParam, lParam);
        if (hasButtonChanged) delayed.Enqueue((message, wParam, lParam));
        else Forward(message, wParam, lParam);
        return 0;
    }

    void Forward(uint message, nint keys, nint position)
    {
        hasButtonChanged = message != MouseMove;
        CallWindowProcW(originalProcedure, window, message, keys, position);
    }

    [DllImport("user32")]
    static extern nint SetWindowLongPtrW(nint window, int index, nint value);

    [DllImport("user32")]
    static extern nint CallWindowProcW(nint procedure, nint window, uint message, nint wParam, nint lParam);

    [DllImport("user32")]
    static extern uint MsgWaitForMultipleObjectsEx(uint count, nint handles, uint milliseconds, uint wakeMask, uint flags);
}
