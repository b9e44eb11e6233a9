using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Replaces the window procedure, and forwards delayed mouse messages later.</summary>
sealed class WindowsEventQueue : EventQueue
{
    const uint MouseMove = 0x200, LeftButtonUp = 0x202;
    const uint AnyInput = 0x4FF, AlsoUnread = 4;
    const int WindowProcedure = -4;

    readonly nint window, originalProcedure;
    /// <summary>Keeps a reference: the garbage collector does not know that Windows calls it.</summary>
    readonly Procedure procedure;
    readonly Queue<(uint Message, nint Keys, nint Position)> delayed = new();
    bool hasChanged;

    public WindowsEventQueue(nint window)
    {
        (this.window, procedure) = (window, Receive);
        originalProcedure = SetWindowLongPtrW(window, WindowProcedure, Marshal.GetFunctionPointerForDelegate(procedure));
    }

    delegate nint Procedure(nint window, uint message, nint keys, nint position);

    public override void Wait(TimeSpan timeout)
    {
        if (delayed.Count == 0) MsgWaitForMultipleObjectsEx(0, 0, (uint)Math.Ceiling(timeout.TotalMilliseconds), AnyInput, AlsoUnread);
    }

    public override void DelayEvents()
    {
        hasChanged = false;
        while (!hasChanged && delayed.TryDequeue(out var next)) Forward(next.Message, next.Keys, next.Position);
    }

    nint Receive(nint window, uint message, nint keys, nint position)
    {
        if (message is < MouseMove or > LeftButtonUp) return CallWindowProcW(originalProcedure, window, message, keys, position);
        if (hasChanged) delayed.Enqueue((message, keys, position));
        else Forward(message, keys, position);
        return 0;
    }

    void Forward(uint message, nint keys, nint position)
    {
        hasChanged = message != MouseMove;
        CallWindowProcW(originalProcedure, window, message, keys, position);
    }

    [DllImport("user32")]
    static extern nint SetWindowLongPtrW(nint window, int index, nint value);

    [DllImport("user32")]
    static extern nint CallWindowProcW(nint procedure, nint window, uint message, nint keys, nint position);

    [DllImport("user32")]
    static extern uint MsgWaitForMultipleObjectsEx(uint count, nint handles, uint milliseconds, uint wakeMask, uint flags);
}
