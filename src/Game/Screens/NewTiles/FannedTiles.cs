using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Three overlapping tiles, with the largest in the middle.</summary>
sealed class FannedTiles : Box
{
    /// <param name="faces">Functions that create the picture on a tile of the given width: for the left, the right and the middle tile.</param>
    public FannedTiles(params Func<float, Box>[] faces) : base("tiles")
    {
        Size = new(536, 216);
        Children = [CreateTile(faces[0], -178, 116, -9, 166), CreateTile(faces[1], 178, 116, 9, 166), CreateTile(faces[2], 0, 98, 0, 200)];
    }

    static Image CreateTile(Func<float, Box> createFace, float x, float y, float rotation, float width) => new("level/tile")
    {
        Position = new(x, y), Rotation = rotation, Size = new(width, width * 1.08f), Children = [createFace(width)],
    };
}
