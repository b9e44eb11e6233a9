namespace Trillium.Levels;

/// <summary>One kind of tile. Kinds are told apart by <see cref="Index"/>, their position among all kinds.</summary>
/// <param name="Icon">Name of the kind's picture below the art folder.</param>
/// <param name="CollectionID">Number of the pack the kind belongs to; 0 is known from the start.</param>
/// <param name="PackID">Names by which a level can ask for the whole pack.</param>
public sealed record TileData(int Index, string IconName, string Icon, int CollectionID, params string[] PackID)
{
    public bool Equals(TileData? other) => other?.Index == Index;

    public override int GetHashCode() => Index;
}
