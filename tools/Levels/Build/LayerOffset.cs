namespace Trillium.Tools;

/// <summary>Offset of a layer from the one below: half a tile in both directions, none, half a tile sideways, half a tile up, half a tile in either
/// direction for each tile, or bridges over gaps of one tile.</summary>
enum Step { Half, Straight, Aside, Up, Either, Across }
