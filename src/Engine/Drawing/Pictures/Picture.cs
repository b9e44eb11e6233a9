using System.Numerics;

namespace Trillium.Engine;

/// <summary>A drawing by name, in canvas units; its pixels are made at the window's own resolution.</summary>
public sealed class Picture
{
    static readonly Dictionary<(string Folder, string Name), Picture> known = [];
    readonly Stretch stretch;

    Picture(string name, Vector2 size, Stretch stretch, Artwork artwork)
    {
        Name = name;
        Size = size;
        Artwork = artwork;
        this.stretch = stretch;
    }

    public string Name { get; }
    public Vector2 Size { get; }
    internal Artwork Artwork { get; }

    /// <summary>The same picture out of focus; of a part the whole drawing.</summary>
    public Picture Blurred =>
        field ??= Artwork is PictureArtwork sharp ? new(Name, Size, default, new BlurredArtwork(sharp.Whole, Size)) : this;

    /// <summary>A small copy from the WebP file beside the drawing. Shown until the drawing is ready.</summary>
    public Picture Thumbnail =>
        field ??= Artwork is PictureArtwork sharp ? new(Name, Size, default, new ThumbnailArtwork(sharp.ThumbnailPath, Size)) : this;

    /// <summary>The colours that it sends out to both sides of the canvas; of a part those of the whole drawing.</summary>
    internal Picture Beside =>
        field ??= Artwork is PictureArtwork sharp ? new(Name, Size, default, new BesideArtwork(sharp, Size)) : this;

    /// <summary>The whole drawing out of focus and in a deep tone, to lie behind what is looked at.</summary>
    public Picture Behind(DeepTone tone) => Known($"{Name} behind {tone}",
        name => new(name, Size, default, new BlurredArtwork(((PictureArtwork)Artwork).Whole, Size, tone)));

    /// <summary>The same picture without its colours, for what is out of reach.</summary>
    public Picture Grey => field ??= new(Name, Size, stretch, new GreyArtwork((PictureArtwork)Artwork));

    /// <summary>What is seen of it through the shape of another picture, stretched over all of it: a piece of a puzzle, a portrait
    /// in its frame.</summary>
    public Picture Inside(string shape) => Known($"{Name} inside {shape}",
        name => new(name, Size, stretch, new CutArtwork((PictureArtwork)Artwork, (PictureArtwork)Find(shape).Artwork)));

    /// <summary>Finds the file art/NAME.svg below the content folder; "kit/button-honey#face" is only the part with that id,
    /// at its place in the whole. The full path of a file serves as well, without its ending.
    /// A missing picture is logged once and shows as a placeholder.</summary>
    public static Picture Find(string name) => Known(name, static name =>
    {
        var file = PictureFile.Read(Content.Folder, name);
        return new(name, file.Size, file.Stretch, new PictureArtwork(file));
    });

    /// <summary>All pictures in a folder of the art and in those below it, by name.</summary>
    public static IEnumerable<Picture> FindAll(string folder)
    {
        var art = Path.Combine(Content.Folder, "art");
        return Directory.EnumerateFiles(Path.Combine(art, folder), "*.svg", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .Select(path => Find(Path.ChangeExtension(Path.GetRelativePath(art, path), null).Replace('\\', '/')));
    }

    /// <summary>Where a point of the picture lies when it fills the area, for what stands on it: a title on a ribbon, a number on a badge.</summary>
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

    /// <summary>Its size when its longer side has this length.</summary>
    public Vector2 SizeFor(float side) => Size * (side / MathF.Max(Size.X, Size.Y));

    public override string ToString() => Name;

    static Picture Known(string name, Func<string, Picture> make)
    {
        var key = (Content.Folder, name);
        lock (known) return known.TryGetValue(key, out var found) ? found : known[key] = make(name);
    }

    internal Fitting Fit(Vector2 area) => Fitting.Of(Size, stretch, area);
}
