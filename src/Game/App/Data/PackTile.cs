namespace Trillium.App;

/// <summary>A tile's picture, and the number of its pack; 0 for tiles that are never locked.</summary>
public readonly record struct PackTile(int CollectionID, string Icon);
