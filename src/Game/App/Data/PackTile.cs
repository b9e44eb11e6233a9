namespace Trillium.App;

/// <summary>The picture name of a tile kind, and the number of its pack; 0 for tiles that are never locked.</summary>
public readonly record struct PackTile(int CollectionID, string Icon);
