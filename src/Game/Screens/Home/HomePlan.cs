using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>What the rooms of the house have on the home screen. Each enters its own when the game starts.</summary>
public sealed class HomePlan
{
    public static HomePlan I => Game.Current.Get(() => new HomePlan());

    /// <summary>In their order from the top.</summary>
    public List<HomeDoor> Doors { get; } = [];

    /// <summary>A tab without a page shows that one is still to come.</summary>
    public Dictionary<TabType, Func<HomePage>> Pages { get; } = [];
}
