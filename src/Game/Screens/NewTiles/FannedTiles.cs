using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Three tiles side by side, the middle one large and before the others.</summary>
/// <param name="faces">What each shows, for its width: the left one, the right one, the middle one.</param>
sealed class FannedTiles : Box
{
    public FannedTiles(params Func<float, Box>[] faces) : base("tiles")
    {
        Size = new(536, 216);
        Children = [Tile(faces[0], -178, 116, -9, 166), Tile(faces[1], 178, 116, 9, 166), Tile(faces[2], 0, 98, 0, 200)];
    }

    static Image Tile(Func<float, Box> face, float x, float y, float turn, float width) => new("level/tile")
    {
        Position = new(x, y), Rotation = turn, Size = new(width, width * 1.08f), Children = [face(width)],
    };
}
