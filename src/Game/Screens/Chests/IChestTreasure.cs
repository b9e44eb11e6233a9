using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Lets another module replace the coins or boosters in a chest by special content, such as a piece of a picture.</summary>
public interface IChestTreasure
{
    /// <summary>Grants special content, calls <see cref="HomeChest.OnClaimed"/>, and returns a popup that shows the content. Returns null if there is
    /// none.</summary>
    PopUp? Claim(HomeChest chest);
}
