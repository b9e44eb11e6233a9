namespace Trillium.Tools;

/// <summary>How a layer lies on the one below: half a tile both ways, straight on it, or half a tile one way only.</summary>
enum Step { Half, Straight, Aside, Up }
