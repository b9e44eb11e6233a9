using System.Numerics;

namespace Trillium.Engine;

/// <summary>A drawing by name, in canvas units; its pixels are made at the window's own resolution.</summary>
public sealed class Picture
{
    static readonly Dictionary<(string Folder, string Name), Picture> known = [];
    readonly Stretch stretch;

    Picture(string name, PictureFile file)
    {
        Name = name;
        Size = file.Size;
        stretch = file.Stretch;
        Artwork = new PictureArtwork(file);
    }

    public string Name { get; }
    public Vector2 Size { get; }
    internal Artwork Artwork { get; }

    /// <summary>Finds the file art/NAME.svg below the content folder; "kit/button-honey#face" is only the part with that id, at its place in the whole.
    /// A missing picture is logged once and shows as a placeholder.</summary>
    public static Picture Find(string name)
    {
        var key = (Content.Folder, name);
        lock (known)
        {
            if (!known.TryGetValue(key, out var found)) known.Add(key, found = new(name, PictureFile.Read(Content.Folder, name)));
            return found;
        }
    }

    /// <summary>Where a point of the picture lies when the picture fills the area, for what stands on it: a title on a ribbon, a number on a badge.</summary>
    public Vector2 PointIn(Rect area, Vector2 point)
    {
        var fitting = Fit(area.Size);
        return area.Position + new Vector2(fitting.X.Map(point.X), fitting.Y.Map(point.Y));
    }

    /// <summary>How large its details are when it fills the area; what stretches does not count.</summary>
    public float ScaleIn(Rect area)
    {
        var fitting = Fit(area.Size);
        return MathF.Min(fitting.X.Scale, fitting.Y.Scale);
    }

    public override string ToString() => Name;

    internal Fitting Fit(Vector2 area) => Fitting.Of(Size, stretch, area);
}
