using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>Posts callbacks, so that each is called on the main thread, in a later frame than the request.</summary>
static class Callback
{
    public static void Post<T>(Action<T> callback, T result) => Game.Current.Post(() => callback(result));
    public static void Post(Action callback) => Game.Current.Post(callback);
}
