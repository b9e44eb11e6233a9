namespace Trillium.Levels;

/// <summary>A picture behind the board and the shown level number from which it is used.</summary>
public sealed record BackgroundData(string Picture, int AvailableFromLevel, int CollectionId = 0);
