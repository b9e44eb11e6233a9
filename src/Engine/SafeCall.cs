namespace Trillium.Engine;

/// <summary>Makes calls that may fail without keeping others from their turn: a failure is a line in the log.</summary>
public static class Guard
{
    /// <summary>Answers whether it went well.</summary>
    public static bool Try(object caller, Action call) => Try(caller, call, static call => call());

    /// <summary>Makes a call with something that it needs. Nothing has to be wrapped up for it, whoever makes it again and again.</summary>
    public static bool Try<T>(object caller, T with, Action<T> call)
    {
        try
        {
            call(with);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"{caller} failed: {error}");
            return false;
        }
    }

    /// <summary>Tells all listeners in their order; one that fails keeps no other from hearing it.</summary>
    public static void Tell<T>(object caller, T? listeners, Action<T> tell) where T : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners)) Try(caller, listener, tell);
    }

    /// <summary>Passes on what the call answers; null, or false, when it fails.</summary>
    public static T? Try<T>(object caller, Func<T?> call)
    {
        T? answer = default;
        Try(caller, () => { answer = call(); });
        return answer;
    }
}
