using Trillium.App;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>New tiles come with won levels, pack after pack.</summary>
public sealed class NewTilesFeature : Feature
{
    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) NewPackController.OnWin();
    }
}
