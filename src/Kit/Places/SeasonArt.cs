using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The folder with the current season's versions of pictures. These have the same names as the default ones.</summary>
public sealed record SeasonArt(string Folder)
{
    /// <summary>Returns the name of the season's version, or of the default picture if there is none.</summary>
    public static string FindPicture(string picture) =>
        Game.Current.Find<SeasonArt>() is { } season && File.Exists(Path.Combine(Content.Folder, "art", season.Folder, picture + ".svg"))
            ? $"{season.Folder}/{picture}" : picture;

    /// <summary>Returns all pictures in a folder, and also the season's versions.</summary>
    public static IEnumerable<Picture> FindAll(string folder)
    {
        var pictures = Picture.FindAll(folder);
        return Game.Current.Find<SeasonArt>() is { } season && Directory.Exists(Path.Combine(Content.Folder, "art", season.Folder, folder))
            ? pictures.Concat(Picture.FindAll($"{season.Folder}/{folder}")) : pictures;
    }
}
