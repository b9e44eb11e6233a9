using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The pieces that lie on the table at a feast.</summary>
/// <param name="Folders">Where their pictures lie: first those that the feast is known by.</param>
public sealed record SpecialPack(params string[] Folders)
{
    /// <summary>A picture for each kind, in the order in which the games of the feast go through them. Those of the first folder are spread
    /// evenly among the others, so that each game shows some.</summary>
    public IReadOnlyList<Picture> ObjectList => field ??=
        [.. Spread(Folders[..1]).Concat(Spread(Folders[1..])).OrderBy(entry => entry.Place).Select(entry => entry.Picture)];

    /// <summary>The pictures of these folders, each with its place on a way from 0 to 1.</summary>
    static IEnumerable<(float Place, Picture Picture)> Spread(string[] folders)
    {
        var pictures = folders.SelectMany(Picture.FindAll).ToList();
        return pictures.Select((picture, i) => ((i + 0.5f) / pictures.Count, picture));
    }
}
