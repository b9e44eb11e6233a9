using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Another room may lay something of its own into a chest, in place of coins and boosters.</summary>
public interface IChestTreasure
{
    /// <summary>What lies in the chest this time, and is the player's from now on; null for nothing special.</summary>
    Box? Take();
}
