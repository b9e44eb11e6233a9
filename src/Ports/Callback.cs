using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Used by all local implementations: calls back once, on the main thread, in a later frame than the request.</summary>
static class Callback
{
    public static void Post<T>(Action<T> callback, T result) => Game.Current.Post(() => callback(result));
    public static void Post(Action callback) => Game.Current.Post(callback);
}
