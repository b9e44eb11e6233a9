using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Another room may lay something of its own into a chest, in place of coins and boosters.</summary>
public interface IChestTreasure
{
    /// <summary>Shows what lies in the chest this time. It is the player's from now on, and the chest is empty. Null for nothing special.</summary>
    PopUp? Open(HomeChest chest);
}
