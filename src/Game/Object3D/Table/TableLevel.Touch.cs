using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>How pieces answer the finger, and how they lie when it leaves them alone.</summary>
public sealed partial class TableLevel
{
    const float LiftHeight = 2.3f, LiftScale = 1.2f, LiftSeconds = 0.12f;
    /// <summary>Whoever lets go further away than this from where the piece was touched does not want it.</summary>
    const float Reach = 170;
    /// <summary>No lifted piece is seen above this line, where the clock stands.</summary>
    const float HighestSeen = 250;
    /// <summary>How much of a picture has to look at the player, so that it can be read; of one that lies flat it is 0.8.</summary>
    const float LeastSeen = 0.4f;
    /// <summary>How fast and how long something says that it lies in the way.</summary>
    const float Hop = 5, FlashSeconds = 0.25f;
    const int FramesBetweenLooks = 30;

    DragableObject? held;
    int frames;
    bool wasMoving;

    protected override void OnFrame()
    {
        if (Table.IsMoving)
        {
            wasMoving = true;
            // While they still rain down, all is covered by something.
            if (!IsBusy && ++frames % FramesBetweenLooks == 0) LookAtAll();
        }
        else if (wasMoving)
        {
            wasMoving = false;
            LookAtAll();
            foreach (var piece in pieces)
                if (piece is { IsCovered: false, Link: null, HasWeight: true } && Vector3.Dot(piece.Up, -Table.Camera.Forward) < LeastSeen)
                    piece.TurnUp();
        }
    }

    /// <summary>Tells which pieces can be taken.</summary>
    void LookAtAll()
    {
        foreach (var piece in pieces) piece.IsCovered = Table.Covering(piece) is not null;
    }

    void Press(Touch touch)
    {
        if (!IsOpen || IsBusy || held is not null || Table.PieceAt(touch.Position) is not { } piece) return;
        if (Table.Covering(piece) is { } above)
        {
            Refuse(above);
            return;
        }
        Lift(held = piece);
    }

    /// <summary>Shows that a piece is held.</summary>
    public void Lift(DragableObject piece)
    {
        piece.OnSelected(isProactive: true);
        var whole = piece.Whole;
        whole.HasWeight = false;
        whole.IsLifted = true;
        var lifted = whole.Place + new Vector3(0, LiftHeight, 0);
        var seen = Table.Camera.ToCanvas(lifted);
        if (seen.Y < HighestSeen) lifted = Table.Camera.ToSpace(seen with { Y = HighestSeen }, lifted.Y);
        whole.MoveTo(lifted, LiftSeconds);
        whole.ScaleTo(LiftScale, LiftSeconds);
    }

    void Release(Touch touch)
    {
        if (held is not { } piece) return;
        held = null;
        piece.OnDeselected(isProactive: true);
        var whole = piece.Whole;
        whole.IsLifted = false;
        var isWanted = touch.Phase == FingerPhase.Ended && Vector2.Distance(touch.Position, touch.Start) < Reach;
        if (isWanted && Tap(piece)) return;
        whole.KillTweens();
        whole.Scale = 1;
        whole.HasWeight = true;
    }

    /// <summary>Wood on felt, or on wood.</summary>
    static void Sound(Solid piece, float speed)
    {
        const float hardest = 12;
        Sounds.I.Strike(piece.Place.Y < piece.Size.Y ? "pieceOnWood" : "pieceOnPiece", speed / hardest);
    }

    /// <summary>What lies on a piece hops and flashes: it has to go first.</summary>
    void Refuse(Solid above)
    {
        Sounds.I.Play("tileClickBlocked");
        above.Velocity = new(0, Hop, 0);
        above.IsLifted = true;
        above.Scope.After(FlashSeconds, () => above.IsLifted = above == held?.Whole);
    }
}
