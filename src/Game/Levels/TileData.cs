namespace Trillium.Levels;

/// <summary>A kind of tile. Kinds are equal if they have the same <see cref="Index"/>.</summary>
/// <param name="Icon">Name of the kind's picture below the art folder.</param>
/// <param name="CollectionID">Number of the kind's pack; 0 for kinds that are never locked, and in restored levels.</param>
/// <param name="PackID">Names by which a level can require the whole pack.</param>
public sealed record TileData(int Index, string IconName, string Icon, int CollectionID, params string[] PackID)
{
    public bool Equals(TileData? other) => other?.Index == Index;

    public override int GetHashCode() => Index;
}
