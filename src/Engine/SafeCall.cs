namespace Trillium.Engine;

/// <summary>Calls a method and logs its exception, so that the caller can continue.</summary>
public static class SafeCall
{
    /// <summary>Returns false if the call threw an exception.</summary>
    public static bool Try(object description, Action call) => Try(description, call, static call => call());

    /// <summary>Passes an argument to the call, so that the caller needs no closure. Returns false if the call threw an exception.</summary>
    public static bool Try<T>(object description, T argument, Action<T> call)
    {
        try
        {
            call(argument);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"{description} failed: {error}");
            return false;
        }
    }

    /// <summary>Calls all handlers of an event, even if one of them throws.</summary>
    public static void Raise<T>(object description, T? handlers, Action<T> invoke) where T : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Try(description, handler, invoke);
    }

    /// <summary>Returns the result of the call, or the default value if it threw an exception.</summary>
    public static T? Try<T>(object description, Func<T?> call)
    {
        T? result = default;
        Try(description, () => { result = call(); });
        return result;
    }
}
