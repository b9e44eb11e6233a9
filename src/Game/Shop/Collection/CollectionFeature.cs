using Trillium.App;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>The collection: players find pieces of pictures in chests. A complete picture shows a place, which they can then choose as
/// background.</summary>
public sealed class CollectionFeature : Feature, IChestTreasure
{
    public override HomeTab Tab => new(TabType.Collection, () => new CollectionPage());

    /// <summary>Sends a tracking event if the player has reached the level that unlocks a picture.</summary>
    public override void OnLevelEnd(LevelResult result)
    {
        if (result is { IsWon: true, IsSideLevel: false }
            && ThemeManager.I.Items.FirstOrDefault(item => item.LevelUnlock == GameData.LevelNumber) is { } item)
            ThemeManager.Track("background_unlock", item);
    }

    public PopUp? Claim(HomeChest chest)
    {
        if (ThemeManager.I.DrawPiece() is not { } piece) return null;
        chest.OnClaimed();
        return new StateNewPiece(piece, chest.ChestKind);
    }
}
