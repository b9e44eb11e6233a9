using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Unlocks new tiles as levels are won.</summary>
public sealed class NewTilesFeature : Feature
{
    public override void OnLevelEnd(LevelResult result)
    {
        if (result is { IsWon: true, IsSideLevel: false }) NewPackController.OnWin();
    }
}
