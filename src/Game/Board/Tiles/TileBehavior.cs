using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;
using Trillium.Ports;

namespace Trillium.Board;

/// <summary>One tile: its kind and cell, what lies on it, and what it looks like.</summary>
public sealed partial class TileBehavior : Box, IMatched
{
    /// <summary>The size in which a tile is drawn before it is fitted to the level.</summary>
    public static readonly Vector2 FullSize = new(200, 216);

    /// <summary>The tint of what a lesson leaves aside.</summary>
    public static Color Dimmed => (Places.I.Dusk ?? DuskLight.Leaf).Above;

    static readonly Color refused = "#8FA39A";

    /// <summary>In the shade white china turns blue, while colours hardly lose any light.</summary>
    static readonly Color shadedChina = "#CBDAFF", shadedColours = "#EEF3FD";

    readonly Image shade;

    public TileBehavior(TileData kind, ElementPosition position, bool isOnGround = false) : base(kind.IconName)
    {
        Size = FullSize;
        Anchor = Anchor.TopLeft;
        TileData = kind;
        Children = [shade = new(isOnGround ? "level/tile-shadow" : "level/tile-shade") { Anchor = Anchor.Center }, Face = new()];
        ApplyTileIcon();
        SetPosition(position);
    }

    /// <summary>Its kind. After a change the picture follows with <see cref="ApplyTileIcon"/>.</summary>
    public TileData TileData { get; set; }

    /// <summary>Its cell on the board. It keeps it in the dock, for there it returns to.</summary>
    public ElementPosition ElementPosition { get; private set; }

    public TileFace Face { get; }

    /// <summary>The obstacle that lies on it.</summary>
    public TileEffect? Effect { get; private set; }

    /// <summary>The tiles that lay on it when the level was dealt.</summary>
    public List<TileBehavior> CoveredBy { get; } = [];

    /// <summary>The tile that lies straight below it, edge on edge.</summary>
    public TileBehavior? StandsOn { get; set; }

    public bool IsOnBoard { get; set; }

    /// <summary>Nothing lies on it. Until then it lies in the shade of what does.</summary>
    public bool IsUncovered { get; private set; } = true;

    /// <summary>It was taken: it is in the dock or about to go there.</summary>
    public bool IsSubmitted { get; set; }

    /// <summary>The guest that hides in it, if one ever did, and its leaves.</summary>
    public TileWC? Leaves { get; private set; }

    /// <summary>A guest hides in it. Once it has flown away this is a tile like any other.</summary>
    public bool IsWCTile => Leaves is { Count: > 0 };

    /// <summary>It lies beside the dock, where a revive has put it.</summary>
    public bool IsBesideDock { get; set; }

    /// <summary>A lesson keeps it out of play.</summary>
    public bool IsBlocked { get; private set; }

    /// <summary>Neither a tile nor an obstacle holds it.</summary>
    public bool IsFree => IsUncovered && (Effect?.IsClickAllowed ?? true);

    public bool CanSelect => IsFree && !IsSubmitted && !IsBlocked && !IsReturning;

    public bool IsShuffleAllowed => Effect?.IsShuffleAllowed ?? true;

    public bool IsHintAllowed => !IsSubmitted && Effect is null or StackTileEffect;

    /// <summary>Its height on the board: higher layers lie over deeper ones, lower rows over higher ones, piles over their foot.</summary>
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
        // Shades fall on what lies below the whole layer, never on the tiles beside.
        shade.Order = order < 0 ? -100 * (ElementPosition.LayerId + 1) - 60 : order - 1;
    }

    public int Kind => TileData.Index;

    /// <summary>Whether three of them vanish together.</summary>
    public bool IsSameType(TileBehavior other) => Kind == other.Kind;

    /// <summary>Whether it belongs to the pile on that cell.</summary>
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
        var former = Effect;
        Effect = null;
        former?.OnDisabled();
    }

    /// <summary>Hides a guest in it.</summary>
    public void InitWCState(TileGuest guest) => Leaves = Face.Add(new TileWC(Face, guest) { IsAwake = IsUncovered });

    public void SetState(bool isUncovered)
    {
        if (IsUncovered == isUncovered) return;
        IsUncovered = isUncovered;
        Leaves?.IsAwake = isUncovered;
        if (isUncovered) ShineOn(Color.White, Color.White, 0);
        else FallIntoShade(0);
    }

    /// <summary>Of a pile only the lowest tile casts a shade: those of all together would be a dark block.</summary>
    public void CastShade() =>
        shade.Active = StandsOn is not { IsOnBoard: true } && ElementPosition.StackTileData.StackIndex == 0;

    /// <summary>After this many seconds something comes to lie on it.</summary>
    public void FallIntoShade(float after)
    {
        if (!FirebaseRemoteConfigMgr.DisableOverlayDarkTile) ShineOn(shadedChina, shadedColours, after);
    }

    /// <summary>For lessons: takes it out of play and dims it, or brings it back.</summary>
    public void SetBlockState(bool isBlocked)
    {
        IsBlocked = isBlocked;
        Face.LightTo(isBlocked ? Dimmed : Color.White, 0.25f);
        shade.LightTo(isBlocked ? Dimmed : Color.White, 0.25f);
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
        Gestures.Refuse(Face);
        if (!IsBlocked) Face.LightTo(refused, 0.4f).Then(() => Face.LightTo(Color.White, 0.35f).With(Ease.InSine).After(0.25f));
    }

    void ShineOn(Color china, Color colours, float after)
    {
        Face.TintTo(china, 0.25f).After(after);
        this.LightTo(colours, 0.25f).After(after);
    }
}
