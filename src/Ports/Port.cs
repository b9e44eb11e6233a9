using Trillium.Engine;

namespace Trillium.Ports;

/// <summary>What all stand-ins share: an answer comes once, on the main thread, in a later frame than the call that asked.</summary>
static class Port
{
    public static void Answer<T>(Action<T> answer, T result, float after = 0)
    {
        var player = Player.Current;
        if (after <= 0) player.Post(() => answer(result));
        else player.Scope.AfterReal(after, () => answer(result));
    }
}
