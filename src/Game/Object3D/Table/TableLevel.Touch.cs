using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>This part of a game handles touches, and determines which pieces are covered by others.</summary>
public sealed partial class TableLevel
{
    const float LiftHeight = 2.3f, LiftScale = 1.2f, LiftSeconds = 0.12f;
    /// <summary>Maximum distance on the canvas between touching and releasing a piece. Beyond this distance, the piece is not taken.</summary>
    const float MaxDragDistance = 170;
    /// <summary>Minimum Y coordinate of lifted pieces on the canvas, so that they stay below the clock.</summary>
    const float MinLiftedY = 250;
    /// <summary>Cosine of the largest angle between a picture's normal and the direction to the camera at which the picture can be
    /// recognized.</summary>
    const float MinFacingCosine = 0.4f;
    /// <summary>Speed of the hop and duration of the highlight that show which piece must be taken first.</summary>
    const float HopSpeed = 5, FlashSeconds = 0.25f;
    const int FramesBetweenUpdates = 30;

    DragableObject? heldPiece;
    int frameCount;
    bool wasMoving;

    protected override void OnFrame()
    {
        if (Table.IsMoving)
        {
            wasMoving = true;
            // Do not update while pieces are being dealt: falling pieces cover others for a moment.
            if (!IsBusy && ++frameCount % FramesBetweenUpdates == 0) UpdateCovered();
        }
        else if (wasMoving)
        {
            wasMoving = false;
            UpdateCovered();
            foreach (var piece in pieces)
                if (piece is { IsCovered: false, Link: null, HasPhysics: true } && Vector3.Dot(piece.Up, -Table.Camera.Forward) < MinFacingCosine)
                    piece.TurnUp();
        }
    }

    void UpdateCovered()
    {
        foreach (var piece in pieces) piece.IsCovered = Table.FindCovering(piece) is not null;
    }

    void Press(Touch touch)
    {
        if (touch.IsRepeated || !IsUndecided || IsBusy || heldPiece is not null || Table.GetPieceAt(touch.Position) is not { } piece) return;
        if (Table.FindCovering(piece) is { } blocker)
        {
            ShowBlocking(blocker);
            return;
        }
        Lift(heldPiece = piece);
    }

    /// <summary>Lifts a piece while the player touches it.</summary>
    public void Lift(DragableObject piece)
    {
        piece.OnSelected(isTouched: true);
        var solid = piece.MovableSolid;
        solid.HasPhysics = false;
        solid.HasGlow = true;
        var liftedPosition = solid.Position + new Vector3(0, LiftHeight, 0);
        var canvasPosition = Table.Camera.ToCanvas(liftedPosition);
        if (canvasPosition.Y < MinLiftedY) liftedPosition = Table.Camera.ToSpace(canvasPosition with { Y = MinLiftedY }, liftedPosition.Y);
        solid.MoveTo(liftedPosition, LiftSeconds);
        solid.ScaleTo(LiftScale, LiftSeconds);
    }

    void Release(Touch touch)
    {
        if (heldPiece is not { } piece) return;
        heldPiece = null;
        piece.OnDeselected(isTouched: true);
        var solid = piece.MovableSolid;
        solid.HasGlow = false;
        var isTap = touch.Phase == FingerPhase.Ended && Vector2.Distance(touch.Position, touch.Start) < MaxDragDistance;
        if (isTap && Tap(piece)) return;
        solid.KillTweens();
        solid.Scale = 1;
        solid.HasPhysics = true;
    }

    static void PlayCollisionSound(Solid piece, float speed)
    {
        const float maxSpeed = 12;
        Sounds.I.Strike(piece.Position.Y < piece.Size.Y ? "pieceOnWood" : "pieceOnPiece", speed / maxSpeed);
    }

    /// <summary>Shows which piece has to be taken first: it hops and lights up for a moment.</summary>
    void ShowBlocking(Solid blocker)
    {
        Sounds.I.Play("tileClickBlocked");
        blocker.Velocity = new(0, HopSpeed, 0);
        blocker.HasGlow = true;
        blocker.Scope.After(FlashSeconds, () => blocker.HasGlow = blocker == heldPiece?.MovableSolid);
    }
}
