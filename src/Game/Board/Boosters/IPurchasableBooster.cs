using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A booster that can be bought when it has run out.</summary>
public interface ISoldBooster
{
    string Title { get; }
    string Description { get; }
    Stock Stock { get; }

    /// <summary>The popup that sells it, for what, and what is played there to show what it does.</summary>
    string Shop { get; }
    BoosterOffer Offer { get; }
    Func<BoosterStage> Stage { get; }
}
