using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A booster that a popup sells when the player has none left.</summary>
public interface IPurchasableBooster
{
    Stock Stock { get; }

    string ShopPopUp { get; }
    BoosterOffer Offer { get; }

    /// <summary>Returns what the player sees of the booster in the game mode that they are playing.</summary>
    BoosterLook GetLook(bool isOnTable);
}
