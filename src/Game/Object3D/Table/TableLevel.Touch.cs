using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Touches and visibility of the pieces.</summary>
public sealed partial class TableLevel
{
    const float LiftHeight = 2.3f, LiftScale = 1.2f, LiftSeconds = 0.12f;
    /// <summary>Maximum distance between touching and releasing a piece. If it is released further away, it is not taken.</summary>
    const float MaxDragDistance = 170;
    /// <summary>Minimum Y of lifted pieces, so that they stay below the clock.</summary>
    const float MinLiftedY = 250;
    /// <summary>Cosine of the largest angle between a picture and the camera at which it can be recognized. A piece that lies flat has 0.8.</summary>
    const float MinFacing = 0.4f;
    /// <summary>Speed of the hop and duration of the highlight that show which piece is in the way.</summary>
    const float HopSpeed = 5, FlashSeconds = 0.25f;
    const int FramesBetweenUpdates = 30;

    DragableObject? held;
    int frames;
    bool wasMoving;

    protected override void OnFrame()
    {
        if (Table.IsMoving)
        {
            wasMoving = true;
            // Not while pieces are being dealt: falling pieces cover all others.
            if (!IsBusy && ++frames % FramesBetweenUpdates == 0) UpdateCovered();
        }
        else if (wasMoving)
        {
            wasMoving = false;
            UpdateCovered();
            foreach (var piece in pieces)
                if (piece is { IsCovered: false, Link: null, HasWeight: true } && Vector3.Dot(piece.Up, -Table.Camera.Forward) < MinFacing)
                    piece.TurnUp();
        }
    }

    /// <summary>Updates which pieces are covered.</summary>
    void UpdateCovered()
    {
        foreach (var piece in pieces) piece.IsCovered = Table.FindCovering(piece) is not null;
    }

    void Press(Touch touch)
    {
        if (!IsUndecided || IsBusy || held is not null || Table.GetPieceAt(touch.Position) is not { } piece) return;
        if (Table.FindCovering(piece) is { } above)
        {
            ShowBlocking(above);
            return;
        }
        Lift(held = piece);
    }

    /// <summary>Lifts a piece while the player touches it.</summary>
    public void Lift(DragableObject piece)
    {
        piece.OnSelected(isProactive: true);
        var solid = piece.MovableSolid;
        solid.HasWeight = false;
        solid.IsLifted = true;
        var lifted = solid.Position + new Vector3(0, LiftHeight, 0);
        var seen = Table.Camera.ToCanvas(lifted);
        if (seen.Y < MinLiftedY) lifted = Table.Camera.ToSpace(seen with { Y = MinLiftedY }, lifted.Y);
        solid.MoveTo(lifted, LiftSeconds);
        solid.ScaleTo(LiftScale, LiftSeconds);
    }

    void Release(Touch touch)
    {
        if (held is not { } piece) return;
        held = null;
        piece.OnDeselected(isProactive: true);
        var solid = piece.MovableSolid;
        solid.IsLifted = false;
        var isWanted = touch.Phase == FingerPhase.Ended && Vector2.Distance(touch.Position, touch.Start) < MaxDragDistance;
        if (isWanted && Tap(piece)) return;
        solid.KillTweens();
        solid.Scale = 1;
        solid.HasWeight = true;
    }

    /// <summary>Plays the sound of a collision: wood on felt, or on wood.</summary>
    static void PlayCollisionSound(Solid piece, float speed)
    {
        const float maxSpeed = 12;
        Sounds.I.Strike(piece.Position.Y < piece.Size.Y ? "pieceOnWood" : "pieceOnPiece", speed / maxSpeed);
    }

    /// <summary>Shows which piece has to be taken first: it hops and lights up.</summary>
    void ShowBlocking(Solid above)
    {
        Sounds.I.Play("tileClickBlocked");
        above.Velocity = new(0, HopSpeed, 0);
        above.IsLifted = true;
        above.Scope.After(FlashSeconds, () => above.IsLifted = above == held?.MovableSolid);
    }
}
