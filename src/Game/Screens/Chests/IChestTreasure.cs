using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Lets another module replace the coins or boosters in a chest by special content, such as a piece of a picture.</summary>
public interface IChestTreasure
{
    /// <summary>Grants and shows the special content, and empties the chest. Returns null if there is none.</summary>
    PopUp? Open(HomeChest chest);
}
