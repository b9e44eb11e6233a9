namespace Trillium.App;

/// <summary>A kind of tile: the number of its pack, or 0 if it is never locked, and the name of its picture.</summary>
public readonly record struct PackTile(int CollectionID, string Icon);
