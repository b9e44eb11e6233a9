using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Whatever moves is whole: who is about to move asks here whether all pictures and letters are there. Without a window they are.</summary>
public static class Made
{
    /// <summary>Nobody waits longer than this for a slow machine.</summary>
    const double LongestWait = 1;

    /// <summary>Whether all of it can be seen. What it lacks is made from now on, wherever it stands.</summary>
    public static bool IsMade(this Node node) => node.Game.Find<Window>() is not { } window || window.IsMade(node);

    /// <summary>Until all of these can be seen.</summary>
    public static Wait UntilMade(params IReadOnlyList<Node> nodes)
    {
        var clock = Game.Current.Clock;
        var end = clock.Real + LongestWait;
        // All are asked, so that all are made at once.
        return Wait.Until(() => nodes.Count(node => !node.IsMade()) == 0 || clock.Real > end);
    }
}
