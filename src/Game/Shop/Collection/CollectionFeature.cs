using Trillium.App;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Collection of pictures in nine pieces, which are found in chests. A complete picture can be used as the place to play in.</summary>
public sealed class CollectionFeature : Feature, IChestTreasure
{
    public override HomeTab Tab => new(TabType.Collection, () => new CollectionPage());

    /// <summary>Sends a tracking event if the player's new level has unlocked a picture.</summary>
    public override void OnLevelEnd(LevelResult result)
    {
        if (result is { IsWon: true, IsSideLevel: false }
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
