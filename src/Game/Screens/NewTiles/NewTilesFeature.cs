using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>New tiles come with the won levels of the road, pack after pack.</summary>
public sealed class NewTilesFeature : Feature
{
    public override void OnLevelEnd(LevelResult result)
    {
        if (result is { IsWon: true, IsBesideRoad: false }) NewPackController.OnWin();
    }
}
