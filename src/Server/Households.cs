using System.Collections.Concurrent;

namespace Trillium.Server;

/// <summary>How many lines each network address has, so that nobody takes those of all others.</summary>
/// <param name="most">So many for one.</param>
sealed class Households(int most)
{
    readonly ConcurrentDictionary<string, int> lines = [];

    /// <summary>False when there are as many as there may be. Otherwise <see cref="Leave"/> has to follow.</summary>
    public bool Enter(string name)
    {
        if (lines.AddOrUpdate(name, 1, (_, count) => count + 1) <= most) return true;
        Leave(name);
        return false;
    }

    public void Leave(string name)
    {
        if (lines.AddOrUpdate(name, 0, (_, count) => count - 1) == 0) lines.TryRemove(new(name, 0));
    }
}
