using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium;

/// <summary>What follows the splash. The splash needs none of the rooms: they are registered behind it, so that it is seen the sooner.
/// The art of a level is drawn there too, so that no tile is missing when the first board is dealt.</summary>
sealed class MainScene(Window? window, Action register) : Scene("Main")
{
    bool isRegistered;

    protected override IEnumerator<float> Prepare()
    {
        var place = Places.I.OfLevel(GameData.GetCurrentLevel() + 1);
        var art = window?.Prepare([.. Picture.FindAll("level"), .. Picture.FindAll("tiles/00-garden"), .. place.Pictures]);
        if (!isRegistered) register();
        isRegistered = true;
        while (art is { IsDone: false }) yield return art.Share;
    }

    protected override Node Build() => new("Main");
}
