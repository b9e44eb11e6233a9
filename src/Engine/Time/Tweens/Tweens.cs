namespace Trillium.Engine;

/// <summary>The tweens and delayed calls under way. Of two on one property the one started later wins, for it writes last.</summary>
public sealed class Tweens
{
    readonly List<Tween> running = [];

    /// <summary>Ends all tweens of a target, where they stand.</summary>
    public void Kill(Node target)
    {
        for (var i = 0; i < running.Count; i++)
            if (Fits(running[i], target)) running[i].Kill();
    }

    /// <summary>Brings them to their end now, calls included. What these start goes on by itself.</summary>
    public void Complete(Node target)
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
            if (Fits(running[i], target)) Guard(running[i], tween => tween.Complete());
    }

    /// <summary>One of a certain type that is under way on a target.</summary>
    public T? Find<T>(Node target) where T : Tween
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i] is T { IsActive: true } found && Fits(found, target)) return found;
        return null;
    }

    public bool IsActive(Node target)
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i].IsActive && Fits(running[i], target)) return true;
        return false;
    }

    /// <summary>Whether something changes that will come to an end.</summary>
    internal bool IsBusy
    {
        get
        {
            foreach (var tween in running)
                if (tween.IsMoving) return true;
            return false;
        }
    }

    internal void Start(Tween tween, Scope owner)
    {
        tween.Owner ??= owner;
        if (tween.IsActive) running.Add(tween);
    }

    internal void Step(Clock clock)
    {
        // What starts during this step begins in the next one.
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            if (!tween.IsActive || tween.InSequence) continue;
            try
            {
                tween.Advance(tween.IsReal ? clock.RealDelta : clock.Delta);
            }
            catch (Exception error)
            {
                End(tween, error);
            }
        }
        running.RemoveAll(tween => !tween.IsActive || tween.InSequence);
    }

    static bool Fits(Tween tween, Node target) =>
        !tween.InSequence && tween.Target == target;

    static void Guard(Tween tween, Action<Tween> act)
    {
        try
        {
            act(tween);
        }
        catch (Exception error)
        {
            End(tween, error);
        }
    }

    static void End(Tween tween, Exception error)
    {
        tween.Kill();
        Log.Error($"A tween of {tween.Target?.Name ?? tween.Owner?.Name} ended: {error}");
    }
}
