namespace Trillium.Engine;

/// <summary>Calls a method and logs its exception, so that the caller can continue.</summary>
public static class SafeCall
{
    /// <summary>Returns false if the call threw an exception.</summary>
    public static bool Try(object name, Action call) => Try(name, call, static call => call());

    /// <summary>Passes an argument to the call. This allocates no closure: for calls made in every frame.</summary>
    public static bool Try<T>(object name, T argument, Action<T> call)
    {
        try
        {
            call(argument);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"{name} failed: {error}");
            return false;
        }
    }

    /// <summary>Calls all handlers of an event, even if one of them throws.</summary>
    public static void Raise<T>(object name, T? handlers, Action<T> invoke) where T : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Try(name, handler, invoke);
    }

    /// <summary>Returns the result of the call, or the default value if it threw an exception.</summary>
    public static T? Try<T>(object name, Func<T?> call)
    {
        T? result = default;
        Try(name, () => { result = call(); });
        return result;
    }
}
