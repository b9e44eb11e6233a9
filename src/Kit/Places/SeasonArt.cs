using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Pictures that a season has drawn anew: they lie in its folder, under their usual names.</summary>
public sealed record SeasonArt(string Folder)
{
    /// <summary>The name of the season's own picture, where there is one.</summary>
    public static string Of(string picture) =>
        Game.Current.Find<SeasonArt>() is { } season && File.Exists(Path.Combine(Content.Folder, "art", season.Folder, picture + ".svg"))
            ? $"{season.Folder}/{picture}" : picture;
}
