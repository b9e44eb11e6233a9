namespace Trillium.Engine;

/// <summary>The tweens and delayed calls under way. Of two on one property the one started later wins, for it writes last.</summary>
public sealed class Tweens
{
    readonly List<Tween> running = [];

    /// <summary>Ends all tweens of a target, or with an id, where they stand.</summary>
    public void Kill(object targetOrId)
    {
        for (var i = 0; i < running.Count; i++)
            if (Fits(running[i], targetOrId)) running[i].Kill();
    }

    /// <summary>Brings them to their end now, calls included.</summary>
    public void Complete(object targetOrId)
    {
        for (var i = 0; i < running.Count; i++)
            if (Fits(running[i], targetOrId)) Guard(running[i], tween => tween.Complete());
    }

    public void Pause(object targetOrId)
    {
        for (var i = 0; i < running.Count; i++)
            if (Fits(running[i], targetOrId)) running[i].Pause();
    }

    public void Resume(object targetOrId)
    {
        for (var i = 0; i < running.Count; i++)
            if (Fits(running[i], targetOrId)) running[i].Resume();
    }

    public bool IsActive(object targetOrId)
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i].IsActive && Fits(running[i], targetOrId)) return true;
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

    static bool Fits(Tween tween, object targetOrId) =>
        !tween.InSequence && (ReferenceEquals(tween.Target, targetOrId) || (targetOrId is string id && tween.Id == id));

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
        Log.Error($"A tween of {(tween.Target as Node)?.Name ?? tween.Owner?.Name ?? tween.Id} ended: {error}");
    }
}
