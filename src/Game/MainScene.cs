using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium;

/// <summary>The scene after the splash screen. It registers the game's modules while it loads, so that the splash screen appears sooner.</summary>
sealed class MainScene(Window? window, Action registerModules) : Scene("Main")
{
    bool areModulesRegistered;
    PicturePreload? preload;

    /// <summary>Starts to render the textures that the next level is likely to need.</summary>
    public void PrepareArt()
    {
        if (preload is not null) return;
        var place = Places.I.FindForLevel(GameData.LevelNumber);
        var tiles = LevelSnapshot.Load() is { } saved ? saved.Kinds.Select(Picture.Find) : Picture.FindAll("tiles/00-garden");
        preload = window?.Preload([.. SeasonArt.FindAll("level"), .. tiles, .. place.Pictures, .. Tooltip.Pictures]);
    }

    protected override IEnumerator<float> Prepare()
    {
        PrepareArt();
        if (!areModulesRegistered) registerModules();
        areModulesRegistered = true;
        while (preload is { IsDone: false }) yield return preload.Progress;
    }

    protected override Node Build() => new("Main");
}
