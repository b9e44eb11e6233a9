using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Stands between Windows and the window, and hands on what the mouse did when it is its turn.</summary>
sealed class WindowsEventQueue : EventQueue
{
    const uint MouseMove = 0x200, LeftButtonUp = 0x202;
    const uint AnyInput = 0x4FF, AlsoUnread = 4;
    const int ItsProcedure = -4;

    readonly nint window, former;
    /// <summary>Windows calls it, which the garbage collector does not know.</summary>
    readonly Procedure own;
    readonly Queue<(uint Message, nint Keys, nint Place)> waiting = new();
    bool hasChanged;

    public WindowsEventQueue(nint window)
    {
        (this.window, own) = (window, Receive);
        former = SetWindowLongPtrW(window, ItsProcedure, Marshal.GetFunctionPointerForDelegate(own));
    }

    delegate nint Procedure(nint window, uint message, nint keys, nint place);

    public override void Wait(TimeSpan atMost)
    {
        if (waiting.Count == 0) MsgWaitForMultipleObjectsEx(0, 0, (uint)Math.Ceiling(atMost.TotalMilliseconds), AnyInput, AlsoUnread);
    }

    public override void KeepBack()
    {
        hasChanged = false;
        while (!hasChanged && waiting.TryDequeue(out var next)) HandOn(next.Message, next.Keys, next.Place);
    }

    nint Receive(nint window, uint message, nint keys, nint place)
    {
        if (message is < MouseMove or > LeftButtonUp) return CallWindowProcW(former, window, message, keys, place);
        if (hasChanged) waiting.Enqueue((message, keys, place));
        else HandOn(message, keys, place);
        return 0;
    }

    void HandOn(uint message, nint keys, nint place)
    {
        hasChanged = message != MouseMove;
        CallWindowProcW(former, window, message, keys, place);
    }

    [DllImport("user32")]
    static extern nint SetWindowLongPtrW(nint window, int what, nint value);

    [DllImport("user32")]
    static extern nint CallWindowProcW(nint procedure, nint window, uint message, nint keys, nint place);

    [DllImport("user32")]
    static extern uint MsgWaitForMultipleObjectsEx(uint count, nint handles, uint milliseconds, uint wakeFor, uint how);
}
