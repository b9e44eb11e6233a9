namespace Trillium.Tools;

/// <summary>How a layer lies on the one below: half a tile both ways, straight on it, half a tile one way only, here this way and there the
/// other, or as bridges over gaps that are a tile wide.</summary>
enum Step { Half, Straight, Aside, Up, Either, Across }
