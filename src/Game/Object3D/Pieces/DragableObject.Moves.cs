using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The ways of a piece: into the holder, back onto the heap, and what boosters do with it.</summary>
public sealed partial class DragableObject
{
    int turnedUp;

    /// <summary>All that had to happen before it can fly to the holder has happened.</summary>
    public bool ReadyForDropToHolder { get; private set; }

    /// <summary>Flies to a place of the holder.</summary>
    /// <returns>What ends when it has come; null for a piece that is leaving for good.</returns>
    public Tween? OnDropToTarget(Vector3 target, float scale, float duration)
    {
        if (IsPrepareToDespawn) return null;
        HasWeight = false;
        this.KillTweens();
        IsLifted = IsCovered = false;
        this.ScaleTo(scale / TempRatio, duration);
        this.MoveTo(target, duration * 0.666f);
        return this.TurnTo(Turns.ToPlayer, duration);
    }

    /// <summary>What hangs on it gets ready for the holder: a link breaks before a cover is turned.</summary>
    /// <param name="isHint">Whether a booster sends it, and not the player.</param>
    public IEnumerator<Wait> ActionBeforeDropToHolder(bool isHint)
    {
        ReadyForDropToHolder = false;
        HasWeight = false;
        Link?.HasWeight = false;
        foreach (var (extra, isOwner) in InOrder())
        {
            yield return Wait.For(extra.ActionBeforeDropToHolder(isOwner, isHint));
            if (!extra.IsDespawnOnTouch) continue;
            extra.Despawn();
            Forget(extra);
        }
        ReadyForDropToHolder = true;
    }

    /// <summary>It lies in the holder: what still hangs on it goes.</summary>
    public IEnumerator<Wait> ActionAfterDropToHolder()
    {
        var all = InOrder();
        foreach (var (extra, _) in all) yield return Wait.For(extra.ActionAfterDropToHolder());
        foreach (var (extra, _) in all)
        {
            extra.Despawn();
            Forget(extra);
        }
    }

    /// <summary>Leaps back onto the heap.</summary>
    public void OnContinue()
    {
        this.KillTweens();
        this.ScaleTo(1, 0.2f);
        OnContinueTrigger();
        Velocity = 18 * Vector3.Normalize(new(-Place.X, 7, -Place.Z));
        // It comes through the edge of the tray.
        PassesThrough = true;
        Scope.After(0.2f, () => PassesThrough = false);
        Right(this);
    }

    /// <summary>Turns its picture up by itself, some times at most: it may stand where it cannot lie.</summary>
    public void TurnUp()
    {
        const int most = 3;
        const float seconds = 0.35f;
        if (++turnedUp > most) return;
        HasWeight = false;
        this.MoveTo(Place + new Vector3(0, 1, 0), seconds);
        this.TurnTo(Turns.Level(Turn), seconds).Then(OnContinueTrigger);
    }

    /// <summary>Falls and lies like any other.</summary>
    public void OnContinueTrigger()
    {
        PassesThrough = false;
        HasWeight = true;
    }

    /// <summary>Is drawn to a magnet that hangs at this place.</summary>
    public Tween OnUseForMagnet(Vector3 magnet)
    {
        HasWeight = false;
        this.KillTweens();
        var dice = Game.Random;
        var (sin, cos) = MathF.SinCos(dice.NextSingle() * MathF.Tau);
        var aside = 0.25f * MathF.Sqrt(dice.NextSingle());
        return this.MoveTo(magnet + new Vector3(aside * cos, 0, aside * sin), 0.3f + dice.NextSingle() * 0.4f).With(Ease.InSine);
    }

    /// <summary>Lightning breaks its link.</summary>
    public void OnUseForThunder()
    {
        if (InOrder().Select(entry => entry.Extra).OfType<LinkedObject>().FirstOrDefault() is not { } link) return;
        var (owner, dependent) = (link.Owner, link.DependentObject);
        link.Release();
        foreach (var piece in new[] { owner, dependent })
            if (!piece.IsPrepareToDespawn) piece.OnContinueTrigger();
        link.Despawn();
    }

    /// <summary>What hangs on it, the most urgent first.</summary>
    (BaseExtraObject Extra, bool IsOwner)[] InOrder() =>
    [
        .. extraObjects.Select(extra => (Extra: extra, IsOwner: true)).Concat(dependentExtraObjects.Select(extra => (Extra: extra, IsOwner: false)))
            .OrderByDescending(entry => entry.Extra.DropToHolder_PriorityLevel),
    ];
}
