using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A booster that a popup sells when the player has none left.</summary>
public interface IPurchasableBooster
{
    string Title { get; }
    string Description { get; }
    Stock Stock { get; }

    string ShopPopUp { get; }
    BoosterOffer Offer { get; }
    Func<BoosterAnimation> CreateAnimation { get; }
}
