using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>A level fitted onto the canvas: where the board and the dock lie, and how large their tiles are.</summary>
public sealed class LevelScaler
{
    /// <summary>Lengths and times of the board are counted in this many canvas units.</summary>
    public const float WorldUnit = 96;

    const float LargestTile = 1.5f * WorldUnit;

    /// <summary>Measured in a tile's width: a row's way down, and how much higher each layer lies than the one below it.</summary>
    const float RowStep = 146 / 140f, WiderRowStep = RowStep + 0.03f, LayerRise = 11 / 140f, TowerRise = 0.2f;

    const float StackStepX = 0.15f, StackStepY = 0.2f;

    /// <summary>What the boosters leave free below them where there is no banner.</summary>
    const float SpareFoot = 50;

    /// <summary>From the first place of the dock to the last; the places share it, however many they are.</summary>
    const float DockWidth = 928;

    /// <summary>A place's share of the way to the next one.</summary>
    const float SlotShare = 124 / 134f;

    readonly LevelData level;
    readonly bool isDockOnTop;
    readonly float rowStep;
    readonly Vector2 middle;

    public LevelScaler(LevelData level, IEnumerable<ElementPosition> tiles, BoardSettings settings)
    {
        this.level = level;
        isDockOnTop = settings.TrayPosition;
        rowStep = settings.IsNewTile ? WiderRowStep : RowStep;
        BoostersY = 1754 - Lift;
        DockCenter = new(540, isDockOnTop ? 352 : 1526 - Lift);
        // A revive lays tiles out between dock and board, unless it returns them to their cells.
        var gap = settings.LogicContinue ? 112 : 236;
        Field = isDockOnTop
            ? Rect.FromCorners(new(50, DockCenter.Y + gap), new(1030, 1630 - Lift))
            : Rect.FromCorners(new(50, 230), new(1030, DockCenter.Y - gap));

        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var tile in tiles)
        {
            var place = InTiles(tile);
            (min, max) = (Vector2.Min(min, place), Vector2.Max(max, place));
        }
        middle = (min + max) / 2;
        var span = max - min + TileBehavior.FullSize / TileBehavior.FullSize.X;
        TileSize = MathF.Min(LargestTile, MathF.Min(Field.Width / span.X, Field.Height / span.Y));
    }

    /// <summary>The part of the canvas that is left for the board.</summary>
    public Rect Field { get; }

    public Vector2 DockCenter { get; }

    public float BoostersY { get; }

    /// <summary>How much higher than usual all that stands at the foot of the canvas has to stand.</summary>
    public static float Lift => MathF.Max(0, SafeArea.Bottom - SpareFoot);

    /// <summary>A tile's width on the board.</summary>
    public float TileSize { get; }

    /// <summary>The middle of a tile on its cell.</summary>
    public Vector2 GetPosition(ElementPosition position) => Field.Center + (InTiles(position) - middle) * TileSize;

    /// <summary>How high tiles fly on their way to the dock, measured in their way down.</summary>
    public float FlightLift => isDockOnTop ? 0.2f : 0.5f;

    /// <summary>The width of a tile in the dock, which has this many places.</summary>
    public static float SlotSize(int slots) => SlotStep(slots) * SlotShare;

    /// <summary>The middle of a place of the dock. Tiles beyond the last one wait at its edge until a triple has made room.</summary>
    public Vector2 GetSlotPosition(int index, int slots)
    {
        var step = SlotStep(slots);
        var along = MathF.Min(index, slots - 0.75f) - (slots - 1) / 2f;
        return DockCenter + new Vector2(along * step, 0);
    }

    /// <summary>From the dock to the board: up, or down where the dock lies on top.</summary>
    public Vector2 ToBoard => isDockOnTop ? Vector2.UnitY : -Vector2.UnitY;

    /// <summary>From a place of the dock to the one beside it where tiles wait that a revive gave back.</summary>
    public Vector2 OutBoxOffset(int slots) => ToBoard * 1.3f * SlotSize(slots);

    static float SlotStep(int slots) => DockWidth / (slots - 1 + SlotShare);

    /// <summary>A tile's place in tile widths; up is less, as everywhere on the canvas.</summary>
    Vector2 InTiles(ElementPosition position)
    {
        var ground = level.PlaceOnGround(position);
        var aside = position.StackTileData.StackPositionOffset * new Vector2(StackStepX, -StackStepY);
        var height = (level.AmountOfLayers - 1 - position.LayerId) * (level.AutoMoveUp ? TowerRise : LayerRise);
        return new Vector2(ground.X, -ground.Y * rowStep - height) + aside;
    }
}
