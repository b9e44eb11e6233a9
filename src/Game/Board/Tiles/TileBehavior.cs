using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>A tile: its kind, position, obstacle and look.</summary>
public sealed partial class TileBehavior : Box, IMatchable
{
    /// <summary>The size of a tile before it is scaled to the level.</summary>
    public static readonly Vector2 FullSize = new(200, 216);

    /// <summary>Tint of tiles and controls that are not the subject of the current lesson.</summary>
    public static Color DimmedTint => (Places.I.DimmerTint ?? DimmerTint.Leaf).Top;

    static readonly Color rejectedTint = "#8FA39A";

    /// <summary>Tints of a covered tile: of its white body, and of the whole tile with its picture.</summary>
    static readonly Color coveredBodyTint = "#CBDAFF", coveredLight = "#EEF3FD";

    public TileBehavior(TileData kind, ElementPosition position, bool isOnGround = false) : base(kind.IconName)
    {
        Size = FullSize;
        Anchor = Anchor.TopLeft;
        TileData = kind;
        Children = [Shadow = new(isOnGround ? "level/tile-shadow" : "level/tile-shade") { Anchor = Anchor.Center }, Face = new()];
        ApplyTileIcon();
        SetPosition(position);
    }

    /// <summary>The tile's kind, which determines its picture. Call <see cref="ApplyTileIcon"/> after a change.</summary>
    public TileData TileData { get; set; }

    /// <summary>The tile's cell on the board. A tile in the dock keeps its cell, because it may return there.</summary>
    public ElementPosition ElementPosition { get; private set; }

    public TileFace Face { get; }

    public Image Shadow { get; }

    /// <summary>The obstacle on the tile; null for none.</summary>
    public TileEffect? Effect { get; private set; }

    /// <summary>The tiles of higher layers that covered this one when the level began.</summary>
    public List<TileBehavior> CoveredBy { get; } = [];

    /// <summary>The tile exactly below this one when the level began; null for none.</summary>
    public TileBehavior? TileBelow { get; set; }

    public bool IsOnBoard { get; set; }

    /// <summary>Whether no other tile covers this one.</summary>
    public bool IsUncovered { get; private set; } = true;

    /// <summary>Whether the tile was taken: it is in the dock or will fly there.</summary>
    public bool IsSubmitted { get; set; }

    /// <summary>The guest on the tile and its leaves, even after the guest has gone; null for none.</summary>
    public TileWC? HiddenGuest { get; private set; }

    /// <summary>Whether a guest, such as a ladybird of the weekly challenge (WC), still hides on the tile.</summary>
    public bool IsWCTile => HiddenGuest is { LeafCount: > 0 };

    /// <summary>Whether the tile is beside the dock, where a revive has put it.</summary>
    public bool IsBesideDock { get; set; }

    /// <summary>Whether a lesson prevents the player from taking the tile.</summary>
    public bool IsBlocked { get; private set; }

    /// <summary>Whether neither another tile nor an obstacle prevents the player from taking the tile.</summary>
    public bool IsFree => IsUncovered && (Effect?.IsClickAllowed ?? true);

    public bool CanSelect => IsFree && !IsSubmitted && !IsBlocked && !IsReturning;

    public bool IsShuffleAllowed => Effect?.IsShuffleAllowed ?? true;

    /// <summary>Whether the magnet may move the tile.</summary>
    public bool IsHintAllowed => !IsSubmitted && Effect is null or StackTileEffect;

    /// <summary>Drawing order on the board: from the lowest layer to the highest, and within a layer from the top row down.</summary>
    public int OrderOnBoard => -100 * (ElementPosition.LayerId + 1) - 2 * ElementPosition.Y + ElementPosition.StackTileData.StackIndex;

    public void ApplyTileIcon()
    {
        Face.Icon = Picture.Find(TileData.Icon);
    }

    /// <summary>Assigns the tile to a cell, but does not move it there.</summary>
    public void SetPosition(ElementPosition position)
    {
        ElementPosition = position;
        SetSortingOrder(OrderOnBoard);
    }

    public void SetSortingOrder(int order)
    {
        Order = order;
        // Draw the shadow below the whole layer, so that it does not darken tiles beside this one.
        Shadow.Order = order < 0 ? -100 * (ElementPosition.LayerId + 1) - 60 : order - 1;
    }

    /// <summary>Index of the tile's kind. Tiles with the same index match.</summary>
    public int Kind => TileData.Index;

    /// <summary>Whether the two tiles match.</summary>
    public bool IsSameType(TileBehavior other) => Kind == other.Kind;

    /// <summary>Whether the tile is on the given cell, alone or in a stack.</summary>
    public bool IsStackTile(ElementPosition cell) =>
        ElementPosition == cell && ElementPosition.LayerId == cell.LayerId && ElementPosition.Offset == cell.Offset;

    /// <summary>Scales the tile to a width in canvas units.</summary>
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

    /// <summary>Hides a guest under leaves on the tile.</summary>
    public void InitWCState(TileGuest guest) => HiddenGuest = Face.Add(new TileWC(Face, guest) { IsAwake = IsUncovered });

    /// <summary>Sets whether the tile is uncovered, and adapts its look.</summary>
    public void SetState(bool isUncovered)
    {
        if (IsUncovered == isUncovered) return;
        IsUncovered = isUncovered;
        HiddenGuest?.IsAwake = isUncovered;
        if (isUncovered) SetTints(Color.White, Color.White, 0);
        else Darken(0);
    }

    /// <summary>Shows the shadow only for the lowest of several tiles in one place: together, their shadows would be too dark.</summary>
    public void UpdateShadow() => Shadow.Active = TileBelow is not { IsOnBoard: true } && ElementPosition.StackTileData.StackIndex == 0;

    /// <summary>Darkens a covered tile after a delay in seconds.</summary>
    public void Darken(float delay)
    {
        if (!FirebaseRemoteConfigMgr.DisableOverlayDarkTile) SetTints(coveredBodyTint, coveredLight, delay);
    }

    /// <summary>Blocks and dims the tile during a lesson, or frees it again.</summary>
    public void SetBlockState(bool isBlocked)
    {
        IsBlocked = isBlocked;
        Face.LightTo(isBlocked ? DimmedTint : Color.White, 0.25f);
        Shadow.LightTo(isBlocked ? DimmedTint : Color.White, 0.25f);
    }

    /// <summary>Shows that the tile cannot be taken, after the player has tapped it.</summary>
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

    void SetTints(Color bodyTint, Color light, float delay)
    {
        Face.TintTo(bodyTint, 0.25f).After(delay);
        this.LightTo(light, 0.25f).After(delay);
    }
}
