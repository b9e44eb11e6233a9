using Trillium.Engine;

namespace Trillium;

/// <summary>What follows the splash. The art of a level is drawn before it, so that no tile is missing when the first board is dealt.</summary>
sealed class MainScene(Window? window) : Scene("Main")
{
    protected override IEnumerator<float> Prepare()
    {
        if (window is null) yield break;
        var art = window.Prepare([.. Picture.FindAll("level"), .. Picture.FindAll("tiles/00-garden"), Picture.Find("scenes/glade")]);
        while (!art.IsDone) yield return art.Share;
    }

    protected override Node Build() => new("Main");
}
