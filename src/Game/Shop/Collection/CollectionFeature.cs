using Trillium.App;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Pictures in nine pieces, which lie in chests; a whole one is a place to play in.</summary>
public sealed class CollectionFeature : Feature, IChestTreasure
{
    public override HomeTab Tab => new(TabType.Collection, () => new CollectionPage());

    /// <summary>Tells which picture the player's new level has opened.</summary>
    public override void OnLevelEnd(LevelResult result)
    {
        if (result is { IsWon: true, IsBesideRoad: false }
            && ThemeManager.I.Items.FirstOrDefault(theme => theme.LevelUnlock == GameData.GetCurrentLevel() + 1) is { } theme)
            ThemeManager.Track("background_unlock", theme);
    }

    public PopUp? Open(HomeChest chest)
    {
        if (ThemeManager.I.Draw() is not { } piece) return null;
        chest.OnClaimed();
        return new StateNewPiece(piece, chest.PictureName);
    }
}
