using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>An SVG file, a part of one, or a variant of these, such as a blurred copy. Its size is in canvas units.</summary>
public sealed class Picture
{
    static readonly Dictionary<(string Folder, string Name), Picture> cache = [];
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

    /// <summary>Whether it is as large as the canvas. Such a picture is a background, and continues beside the canvas if the window has another
    /// shape.</summary>
    internal bool IsBackground => Size == Canvas.DesignSize;

    /// <summary>A blurred copy. For a part of a file, it shows the whole file, with that part even if it is usually hidden.</summary>
    public Picture Blurred => field ??= Artwork switch
    {
        PictureArtwork drawing => Blur(drawing.WholeFile.Paint),
        ThumbnailArtwork thumbnail => Blur(thumbnail.Paint),
        _ => this,
    };

    /// <summary>A blurred copy that shows only this part of a file.</summary>
    internal Picture BlurredPart => field ??= Artwork is PictureArtwork drawing ? Blur(drawing.Paint) : this;

    /// <summary>A small copy from the WebP file beside the drawing, which only scenes have.</summary>
    public Picture Thumbnail => field ??= Artwork is PictureArtwork original ? new(Name, Size, default, new ThumbnailArtwork(original)) : this;

    /// <summary>Returns the whole file as a backdrop: blurred and in these colours.</summary>
    public Picture ToBackdrop(BackdropTone tone) => GetOrCreate($"{Name} behind {tone}",
        name => new(name, Size, default, new BlurredArtwork(((PictureArtwork)Artwork).WholeFile.Paint, Size, tone)));

    /// <summary>The picture without its colours, for what is not available.</summary>
    public Picture Grey => field ??= new(Name, Size, stretch, new GreyArtwork((PictureArtwork)Artwork));

    /// <summary>Returns the picture cut to the shape of another one, which is stretched over it.</summary>
    public Picture MaskedBy(string shape) => GetOrCreate($"{Name} inside {shape}",
        name => new(name, Size, stretch, new MaskedArtwork((PictureArtwork)Artwork, (PictureArtwork)Find(shape).Artwork)));

    /// <summary>Returns art/NAME.svg, or a placeholder if the file cannot be read. "kit/button-honey#face" is the part of the file with the id
    /// "face".</summary>
    public static Picture Find(string name) => GetOrCreate(name, static name =>
    {
        var file = PictureFile.Read(Content.Folder, name);
        return new(name, file.Size, file.Stretch, new PictureArtwork(file));
    });

    /// <summary>Returns all pictures in a subfolder of art and its subfolders, sorted by name.</summary>
    public static IEnumerable<Picture> FindAll(string folder)
    {
        var artFolder = Path.Combine(Content.Folder, "art");
        return Directory.EnumerateFiles(Path.Combine(artFolder, folder), "*.svg", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .Select(path => Find(Path.ChangeExtension(Path.GetRelativePath(artFolder, path), null).Replace('\\', '/')));
    }

    /// <summary>Maps a point of the picture to the area that it fills, for example to place a title on a ribbon.</summary>
    public Vector2 MapPoint(Rect area, Vector2 point)
    {
        var fitting = Fit(area.Size);
        return area.Position + new Vector2(fitting.X.Map(point.X), fitting.Y.Map(point.Y));
    }

    /// <summary>Returns the scale of the unstretched parts when the picture fills the area. If the axes differ, the smaller one.</summary>
    public float GetScale(Rect area)
    {
        var fitting = Fit(area.Size);
        return MathF.Min(fitting.X.Scale, fitting.Y.Scale);
    }

    /// <summary>Whether this is a part of the same file as another picture.</summary>
    internal bool IsLayerOf(Picture other) => Artwork is PictureArtwork part && other.Artwork is PictureArtwork whole && part.IsLayerOf(whole);

    /// <summary>Returns the size of the picture when its longer side is scaled to this length.</summary>
    public Vector2 GetSizeWithin(float longerSide) => Size * (longerSide / MathF.Max(Size.X, Size.Y));

    public override string ToString() => Name;

    static Picture GetOrCreate(string name, Func<string, Picture> create)
    {
        var key = (Content.Folder, name);
        lock (cache) return cache.TryGetValue(key, out var found) ? found : cache[key] = create(name);
    }

    Picture Blur(Action<SKCanvas> paint) => new(Name, Size, default, new BlurredArtwork(paint, Size));

    internal Fitting Fit(Vector2 areaSize) => Fitting.Create(Size, stretch, areaSize);
}
