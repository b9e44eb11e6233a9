namespace Trillium.Object3D;

/// <summary>Position of a piece in a layout, in units of one piece: X across the table, Y up from the bottom layer, Z up the screen.</summary>
public readonly record struct MahjongTileLogic(float X, int Y, float Z);
