namespace Trillium.Engine;

/// <summary>The running tweens and delayed calls. If two change the same property, the one added later wins.</summary>
public sealed class Tweens
{
    readonly List<Tween> running = [];

    /// <summary>Ends the tweens of a target at their current values. Tweens in a sequence count for the target of the sequence.</summary>
    public void Kill(Node target)
    {
        for (var i = 0; i < running.Count; i++)
            if (IsTweenOf(running[i], target)) running[i].Kill();
    }

    /// <summary>Completes the tweens of a target and makes their calls. Tweens started by these calls continue.</summary>
    public void Complete(Node target)
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
            if (IsTweenOf(running[i], target)) TryCall(running[i], tween => tween.Complete());
    }

    /// <summary>Returns a running tween of this type and target, or null.</summary>
    public T? Find<T>(Node target) where T : Tween
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i] is T { IsActive: true } found && IsTweenOf(found, target)) return found;
        return null;
    }

    /// <summary>Returns whether this target has a tween that has not ended. Tweens in a sequence count for the target of the sequence.</summary>
    public bool IsActive(Node target)
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i].IsActive && IsTweenOf(running[i], target)) return true;
        return false;
    }

    /// <summary>Whether a tween that will end is changing something.</summary>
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
        // Tweens started during this step begin in the next one.
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            if (!tween.IsActive || tween.IsInSequence) continue;
            try
            {
                tween.Advance(tween.IsInRealTime ? clock.RealDelta : clock.Delta);
            }
            catch (Exception error)
            {
                KillAfterError(tween, error);
            }
        }
        running.RemoveAll(tween => !tween.IsActive || tween.IsInSequence);
    }

    static bool IsTweenOf(Tween tween, Node target) => !tween.IsInSequence && tween.Target == target;

    static void TryCall(Tween tween, Action<Tween> call)
    {
        try
        {
            call(tween);
        }
        catch (Exception error)
        {
            KillAfterError(tween, error);
        }
    }

    static void KillAfterError(Tween tween, Exception error)
    {
        tween.Kill();
        Log.Error($"A tween of {tween.Target?.Name ?? tween.Owner?.Name} ended: {error}");
    }
}
