namespace Trillium.App;

/// <summary>A tile's picture and the number of its pack; 0 is no pack, but the tiles that everybody has.</summary>
public readonly record struct PackTile(int CollectionID, string Icon);
