using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Calculates where the board and the dock are on the canvas, and how large their tiles are.</summary>
public sealed class LevelScaler
{
    /// <summary>Canvas units per world unit. Some distances on the board are specified in world units.</summary>
    public const float WorldUnit = 96;

    const float MaxTileSize = 2 * WorldUnit;

    /// <summary>In tile widths: the distance between two rows, and the upward offset of a layer from the one below.</summary>
    const float RowStep = 146 / 140f, WiderRowStep = RowStep + 0.03f, LayerRise = 11 / 140f, TowerRise = 0.2f;

    /// <summary>In tile widths: the offset between the tiles of horizontal and of vertical stacks.</summary>
    const float StackOffsetX = 0.15f, StackOffsetY = 0.2f;

    /// <summary>Height of the free space below the controls. They move up only for an ad banner that is higher.</summary>
    const float BottomMargin = 50;

    /// <summary>Width of all slots of the dock together, whatever their number.</summary>
    const float DockWidth = 928;

    /// <summary>Width of a slot, relative to the distance between the centres of two neighbouring slots.</summary>
    const float SlotWidthShare = 124 / 134f;

    readonly LevelData layout;
    readonly float rowStep;
    readonly Vector2 centerInTiles;

    public LevelScaler(LevelData layout, IEnumerable<ElementPosition> tilePositions, BoardSettings settings)
    {
        this.layout = layout;
        IsDockOnTop = settings.IsDockOnTop;
        rowStep = settings.HasWiderRows ? WiderRowStep : RowStep;
        BoostersY = 1754 - BottomOffset;
        DockCenter = new(540, IsDockOnTop ? 352 : 1526 - BottomOffset);
        // Without LogicContinue, a revive puts tiles between dock and board: leave more space there.
        var gap = settings.LogicContinue ? 112 : 236;
        BoardArea = IsDockOnTop
            ? Rect.FromCorners(new(50, DockCenter.Y + gap), new(1030, 1630 - BottomOffset))
            : Rect.FromCorners(new(50, 230), new(1030, DockCenter.Y - gap));

        Vector2 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var tilePosition in tilePositions)
        {
            var positionInTiles = GetPositionInTiles(tilePosition);
            (min, max) = (Vector2.Min(min, positionInTiles), Vector2.Max(max, positionInTiles));
        }
        centerInTiles = (min + max) / 2;
        var span = max - min + TileBehavior.FullSize / TileBehavior.FullSize.X;
        TileSize = MathF.Min(MaxTileSize, MathF.Min(BoardArea.Width / span.X, BoardArea.Height / span.Y));
    }

    /// <summary>The part of the canvas that is available for the board.</summary>
    public Rect BoardArea { get; }

    /// <summary>Whether the dock is above the board instead of below it.</summary>
    public bool IsDockOnTop { get; }

    public Vector2 DockCenter { get; }

    public float BoostersY { get; }

    /// <summary>Distance by which controls at the bottom of the canvas move up, to make space for an ad banner.</summary>
    public static float BottomOffset => MathF.Max(0, SafeArea.BottomInset - BottomMargin);

    /// <summary>Width of a tile on the board.</summary>
    public float TileSize { get; }

    /// <summary>Returns the centre of a tile on its cell.</summary>
    public Vector2 GetPosition(ElementPosition position) => BoardArea.Center + (GetPositionInTiles(position) - centerInTiles) * TileSize;

    /// <summary>Height of the arc in which tiles fly to the dock, relative to their vertical distance from it.</summary>
    public float FlightLift => IsDockOnTop ? 0.2f : 0.5f;

    /// <summary>Returns the width of a tile in a dock with this many slots.</summary>
    public static float SlotSize(int slotCount) => GetSlotStep(slotCount) * SlotWidthShare;

    /// <summary>Returns the centre of a slot. Tiles that exceed the number of slots are placed slightly to the right of the last one.</summary>
    public Vector2 GetSlotPosition(int index, int slotCount)
    {
        var step = GetSlotStep(slotCount);
        var stepsFromCenter = MathF.Min(index, slotCount - 0.75f) - (slotCount - 1) / 2f;
        return DockCenter + new Vector2(stepsFromCenter * step, 0);
    }

    /// <summary>Direction from the dock to the board.</summary>
    public Vector2 BoardDirection => IsDockOnTop ? Vector2.UnitY : -Vector2.UnitY;

    /// <summary>Returns the offset from a slot to the place above or below it, where a revive can put a tile.</summary>
    public Vector2 OutBoxOffset(int slotCount) => BoardDirection * 1.3f * SlotSize(slotCount);

    static float GetSlotStep(int slotCount) => DockWidth / (slotCount - 1 + SlotWidthShare);

    /// <summary>Returns the position in tile widths. Y points down, as on the canvas.</summary>
    Vector2 GetPositionInTiles(ElementPosition position)
    {
        var gridPosition = layout.GetGridPosition(position);
        var offset = position.StackTileData.StackPositionOffset * new Vector2(StackOffsetX, -StackOffsetY);
        var height = (layout.AmountOfLayers - 1 - position.LayerId) * (layout.AutoMoveUp ? TowerRise : LayerRise);
        return new Vector2(gridPosition.X, -gridPosition.Y * rowStep - height) + offset;
    }
}
