using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>What all stand-ins share: an answer comes once, on the main thread, in a later frame than the call that asked.</summary>
static class Port
{
    public static void Answer<T>(Action<T> answer, T result) => Game.Current.Post(() => answer(result));
    public static void Answer(Action answer) => Game.Current.Post(answer);
}
