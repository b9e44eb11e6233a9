using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>This part of a piece moves it: into the holder, back onto the table, and when boosters act.</summary>
public sealed partial class DragableObject
{
    int turnUpCount;

    /// <summary>Whether <see cref="ActionBeforeDropToHolder"/> has finished.</summary>
    public bool ReadyForDropToHolder { get; private set; }

    /// <summary>Moves the piece to a slot of the holder.</summary>
    /// <returns>A tween that ends after the piece has arrived; null if the piece is being removed.</returns>
    public Tween? OnDropToTarget(Vector3 target, float scale, float duration)
    {
        if (IsPrepareToDespawn) return null;
        HasPhysics = false;
        this.KillTweens();
        HasGlow = IsCovered = false;
        this.ScaleTo(scale / TempRatio, duration);
        this.MoveTo(target, duration * 0.666f);
        return this.TurnTo(Rotations.PictureUpright, duration);
    }

    /// <summary>Runs the actions of the piece's obstacles before it flies to the holder.</summary>
    /// <param name="isHint">Whether a booster takes the piece, not the player.</param>
    public IEnumerator<Wait> ActionBeforeDropToHolder(bool isHint)
    {
        ReadyForDropToHolder = false;
        HasPhysics = false;
        Link?.HasPhysics = false;
        foreach (var (extra, isOwner) in GetObstaclesInOrder())
        {
            yield return Wait.For(extra.ActionBeforeDropToHolder(isOwner, isHint));
            if (!extra.IsDespawnOnTouch) continue;
            extra.Despawn();
            Detach(extra);
        }
        ReadyForDropToHolder = true;
    }

    /// <summary>Removes the remaining obstacles when the piece has reached the holder.</summary>
    public IEnumerator<Wait> ActionAfterDropToHolder()
    {
        var obstacles = GetObstaclesInOrder();
        foreach (var (extra, _) in obstacles) yield return Wait.For(extra.ActionAfterDropToHolder());
        foreach (var (extra, _) in obstacles)
        {
            extra.Despawn();
            Detach(extra);
        }
    }

    /// <summary>Lets the piece jump from the holder back onto the table.</summary>
    public void OnContinue()
    {
        this.KillTweens();
        this.ScaleTo(1, 0.2f);
        OnContinueTrigger();
        Velocity = 18 * Vector3.Normalize(new(-Position.X, 7, -Position.Z));
        // Let the piece pass through the wall around the tray.
        PassesThrough = true;
        Scope.After(0.2f, () => PassesThrough = false);
        TurnPictureUp(this);
    }

    /// <summary>Turns the piece's picture up. After a few calls, does nothing, because there may be no room for the piece to lie flat.</summary>
    public void TurnUp()
    {
        const int maxAttempts = 3;
        const float seconds = 0.35f;
        if (++turnUpCount > maxAttempts) return;
        HasPhysics = false;
        this.MoveTo(Position + new Vector3(0, 1, 0), seconds);
        this.TurnTo(Rotations.ToHorizontal(Rotation), seconds).Then(OnContinueTrigger);
    }

    /// <summary>Returns the piece to the physics simulation, so that it falls.</summary>
    public void OnContinueTrigger()
    {
        PassesThrough = false;
        HasPhysics = true;
    }

    /// <summary>Moves the piece to the magnet.</summary>
    public Tween OnUseForMagnet(Vector3 magnetPosition)
    {
        HasPhysics = false;
        this.KillTweens();
        var random = Game.Random;
        var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
        var distance = 0.25f * MathF.Sqrt(random.NextSingle());
        return this.MoveTo(magnetPosition + new Vector3(distance * cos, 0, distance * sin), 0.3f + random.NextSingle() * 0.4f).With(Ease.InSine);
    }

    /// <summary>Breaks the link to another piece, if there is one.</summary>
    public void OnUseForThunder()
    {
        if (GetObstaclesInOrder().Select(entry => entry.Extra).OfType<LinkedObject>().FirstOrDefault() is not { } link) return;
        var (owner, dependent) = (link.Owner, link.DependentObject);
        link.Release();
        foreach (var piece in new[] { owner, dependent })
            if (!piece.IsPrepareToDespawn) piece.OnContinueTrigger();
        link.Despawn();
    }

    /// <summary>Returns the piece's obstacles in the order in which they act.</summary>
    (BaseExtraObject Extra, bool IsOwner)[] GetObstaclesInOrder() =>
    [
        .. extraObjects.Select(extra => (Extra: extra, IsOwner: true)).Concat(dependentExtraObjects.Select(extra => (Extra: extra, IsOwner: false)))
            .OrderByDescending(entry => entry.Extra.DropToHolder_PriorityLevel),
    ];
}
