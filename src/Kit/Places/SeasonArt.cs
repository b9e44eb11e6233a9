using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The folder with the current season's versions of pictures. These have the same names as the default ones.</summary>
public sealed record SeasonArt(string Folder)
{
    /// <summary>Returns the name of the season's version, or of the default picture if there is none.</summary>
    public static string FindPicture(string picture) =>
        Game.Current.Find<SeasonArt>() is { } season && File.Exists(Path.Combine(Content.Folder, "art", season.Folder, picture + ".svg"))
            ? $"{season.Folder}/{picture}" : picture;
}
