using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The pictures on the pieces during a feast, such as Halloween.</summary>
/// <param name="Folders">Folders of the pictures. The first folder contains those that are typical of the feast.</param>
public sealed record SpecialPack(params string[] Folders)
{
    /// <summary>The pictures in the order in which games use them. Those of the first folder are spread evenly, so that each game shows
    /// some.</summary>
    public IReadOnlyList<Picture> ObjectList => field ??=
        [.. Spread(Folders[..1]).Concat(Spread(Folders[1..])).OrderBy(entry => entry.Position).Select(entry => entry.Picture)];

    /// <summary>Returns the pictures of these folders, with evenly spaced positions between 0 and 1.</summary>
    static IEnumerable<(float Position, Picture Picture)> Spread(string[] folders)
    {
        var pictures = folders.SelectMany(Picture.FindAll).ToList();
        return pictures.Select((picture, i) => ((i + 0.5f) / pictures.Count, picture));
    }
}
