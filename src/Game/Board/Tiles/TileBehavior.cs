using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>A tile: its kind, position, obstacle and look.</summary>
public sealed partial class TileBehavior : Box, IMatched
{
    /// <summary>The size of a tile before it is scaled to the level.</summary>
    public static readonly Vector2 FullSize = new(200, 216);

    /// <summary>Tint of everything that is not the subject of a lesson.</summary>
    public static Color Dimmed => (Places.I.DimmerTint ?? DimmerTint.Leaf).Top;

    static readonly Color rejectedTint = "#8FA39A";

    /// <summary>Tints of a covered tile: its white body turns blue, while its picture keeps its colours.</summary>
    static readonly Color coveredBodyTint = "#CBDAFF", coveredLight = "#EEF3FD";

    readonly Image shadow;

    public TileBehavior(TileData kind, ElementPosition position, bool isOnGround = false) : base(kind.IconName)
    {
        Size = FullSize;
        Anchor = Anchor.TopLeft;
        TileData = kind;
        Children = [shadow = new(isOnGround ? "level/tile-shadow" : "level/tile-shade") { Anchor = Anchor.Center }, Face = new()];
        ApplyTileIcon();
        SetPosition(position);
    }

    /// <summary>Its kind. Call <see cref="ApplyTileIcon"/> after a change.</summary>
    public TileData TileData { get; set; }

    /// <summary>Its cell on the board. It keeps this cell in the dock, because it may return there.</summary>
    public ElementPosition ElementPosition { get; private set; }

    public TileFace Face { get; }

    /// <summary>Its obstacle.</summary>
    public TileEffect? Effect { get; private set; }

    /// <summary>The tiles that covered it when the level began.</summary>
    public List<TileBehavior> CoveredBy { get; } = [];

    /// <summary>The tile exactly below it, if there is one.</summary>
    public TileBehavior? TileBelow { get; set; }

    public bool IsOnBoard { get; set; }

    /// <summary>Whether no other tile covers it.</summary>
    public bool IsUncovered { get; private set; } = true;

    /// <summary>Whether it was taken: it is in the dock or will fly there.</summary>
    public bool IsSubmitted { get; set; }

    /// <summary>Its guest with the leaves that hide it. Null if it never had one.</summary>
    public TileWC? HiddenGuest { get; private set; }

    /// <summary>Whether a guest of the weekly challenge (WC) still hides in it.</summary>
    public bool IsWCTile => HiddenGuest is { LeafCount: > 0 };

    /// <summary>Whether a revive has put it beside the dock.</summary>
    public bool IsBesideDock { get; set; }

    /// <summary>Whether a lesson blocks it.</summary>
    public bool IsBlocked { get; private set; }

    /// <summary>Whether neither another tile nor an obstacle blocks it.</summary>
    public bool IsFree => IsUncovered && (Effect?.IsClickAllowed ?? true);

    public bool CanSelect => IsFree && !IsSubmitted && !IsBlocked && !IsReturning;

    public bool IsShuffleAllowed => Effect?.IsShuffleAllowed ?? true;

    public bool IsHintAllowed => !IsSubmitted && Effect is null or StackTileEffect;

    /// <summary>Drawing order on the board. Higher layers come last; within a layer lower rows, and within a stack higher tiles.</summary>
    public int OrderOnBoard => -100 * (ElementPosition.LayerId + 1) - 2 * ElementPosition.Y + ElementPosition.StackTileData.StackIndex;

    public void ApplyTileIcon()
    {
        Face.Icon = Picture.Find(TileData.Icon);
    }

    public void SetPosition(ElementPosition position)
    {
        ElementPosition = position;
        SetSortingOrder(OrderOnBoard);
    }

    public void SetSortingOrder(int order)
    {
        Order = order;
        // Draw the shadow below the whole layer, so that it does not darken tiles beside this one.
        shadow.Order = order < 0 ? -100 * (ElementPosition.LayerId + 1) - 60 : order - 1;
    }

    /// <summary>Index of the tile's kind. Tiles with the same index match.</summary>
    public int Kind => TileData.Index;

    /// <summary>Whether the two tiles match.</summary>
    public bool IsSameType(TileBehavior other) => Kind == other.Kind;

    /// <summary>Whether it belongs to the stack on that cell.</summary>
    public bool IsStackTile(ElementPosition cell) =>
        ElementPosition == cell && ElementPosition.LayerId == cell.LayerId && ElementPosition.Offset == cell.Offset;

    /// <summary>Sets its width.</summary>
    public void SetScale(float width) => Zoom = width / FullSize.X;

    public void ApplyEffect(TileEffect effect)
    {
        DisableEffect();
        Effect = effect;
        effect.Attach(this);
    }

    public void DisableEffect()
    {
        var previous = Effect;
        Effect = null;
        previous?.OnDisabled();
    }

    /// <summary>Hides a guest in it.</summary>
    public void InitWCState(TileGuest guest) => HiddenGuest = Face.Add(new TileWC(Face, guest) { IsAwake = IsUncovered });

    /// <summary>Sets whether the tile is uncovered, and darkens it if it is not.</summary>
    public void SetState(bool isUncovered)
    {
        if (IsUncovered == isUncovered) return;
        IsUncovered = isUncovered;
        HiddenGuest?.IsAwake = isUncovered;
        if (isUncovered) SetTints(Color.White, Color.White, 0);
        else Darken(0);
    }

    /// <summary>Shows the shadow only for the lowest of several tiles in one place: together, their shadows would be too dark.</summary>
    public void UpdateShadow() => shadow.Active = TileBelow is not { IsOnBoard: true } && ElementPosition.StackTileData.StackIndex == 0;

    /// <summary>Darkens the tile after this many seconds, because another one covers it.</summary>
    public void Darken(float after)
    {
        if (!FirebaseRemoteConfigMgr.DisableOverlayDarkTile) SetTints(coveredBodyTint, coveredLight, after);
    }

    /// <summary>Blocks and dims the tile during a lesson, or frees it again.</summary>
    public void SetBlockState(bool isBlocked)
    {
        IsBlocked = isBlocked;
        Face.LightTo(isBlocked ? Dimmed : Color.White, 0.25f);
        shadow.LightTo(isBlocked ? Dimmed : Color.White, 0.25f);
    }

    /// <summary>Shows that it cannot be taken.</summary>
    public void OnObjectLocked()
    {
        if (IsSubmitted) return;
        Sounds.I.Play("tileClickBlocked");
        if (Effect is not null)
        {
            Effect.OnEffectBlocked();
            return;
        }
        FeedbackAnimations.Wiggle(Face);
        if (!IsBlocked) Face.LightTo(rejectedTint, 0.4f).Then(() => Face.LightTo(Color.White, 0.35f).With(Ease.InSine).After(0.25f));
    }

    void SetTints(Color bodyTint, Color light, float after)
    {
        Face.TintTo(bodyTint, 0.25f).After(after);
        this.LightTo(light, 0.25f).After(after);
    }
}
