using Trillium.Board;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A reward as a picture with its amount.</summary>
public sealed class RewardView(Reward reward) : Amount(PictureOf(reward), $"+{reward.Quantity}")
{
    public static string PictureOf(Reward reward) => reward.Booster switch
    {
        BoosterType.Shuffle => "icons/shuffle",
        BoosterType.Hint => "icons/magnet",
        BoosterType.ExtraBox => "icons/extra-place",
        BoosterType.TileReturn => "icons/undo",
        _ => "kit/coin",
    };
}
