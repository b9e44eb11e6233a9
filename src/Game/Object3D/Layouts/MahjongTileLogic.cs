namespace Trillium.Object3D;

/// <summary>The place of one piece, in steps: across the board, up from the bottom layer, and up the picture.</summary>
public readonly record struct MahjongTileLogic(float X, int Y, float Z);
