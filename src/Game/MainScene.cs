using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium;

/// <summary>What follows the splash. The splash needs none of the rooms: they are registered behind it, so that it is seen sooner.</summary>
sealed class MainScene(Window? window, Action register) : Scene("Main")
{
    bool isRegistered;
    Preload? art;

    /// <summary>Has the art of a level drawn, so that no tile is missing when the first board is dealt.</summary>
    public void PrepareArt()
    {
        if (art is not null) return;
        var place = Places.I.OfLevel(GameData.GetCurrentLevel() + 1);
        var tiles = KeptLevel.Find() is { } kept ? kept.Kinds.Select(Picture.Find) : Picture.FindAll("tiles/00-garden");
        art = window?.Prepare([.. Picture.FindAll("level"), .. tiles, .. place.Pictures]);
    }

    protected override IEnumerator<float> Prepare()
    {
        PrepareArt();
        if (!isRegistered) register();
        isRegistered = true;
        while (art is { IsDone: false }) yield return art.Share;
    }

    protected override Node Build() => new("Main");
}
