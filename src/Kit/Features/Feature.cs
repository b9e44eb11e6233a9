using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Something that the player meets beside the levels: an event, the daily reward, the piggy bank. A feature says here all that it
/// wants of home and of the levels; whatever it leaves out it does not need.</summary>
public abstract class Feature
{
    /// <summary>Its button at a side of the home screen.</summary>
    public virtual HomeDoor? Door => null;

    /// <summary>Its tab of the home screen.</summary>
    public virtual HomeTab? Tab => null;

    /// <summary>Its invitation above the large button at home.</summary>
    public virtual HomeBanner? Banner => null;

    /// <summary>Its line in the shop, when it sells something.</summary>
    public virtual ShopLine? ShopLine => null;

    /// <summary>What opens by itself on a visit of the home screen.</summary>
    public virtual IEnumerable<HomeStep> Steps => [];

    /// <summary>What the end of a level announces, once.</summary>
    public virtual News? News => null;

    /// <summary>Who hides in the tiles of a level.</summary>
    public virtual ITileGuests? Guests => null;

    /// <summary>What levels bring it.</summary>
    public virtual IEnumerable<LevelGain> Gains => [];

    /// <summary>How all music is played while the feature says so: a season's bells, a race's hoofs.</summary>
    public virtual Arrangement? Music => null;

    /// <summary>What giving up the present level would cost, in words and pictures, 740 x 330; null for nothing.</summary>
    public virtual Box? Loss => null;

    /// <summary>The player has come home; the visits of a run are counted from 0.</summary>
    public virtual void OnHome(int visit) { }

    /// <summary>A level begins; levels are counted as the player sees them, from 1.</summary>
    public virtual void OnLevelStart(int level) { }

    /// <summary>Comes exactly once for each level begun, when nothing can change its result any more. A win is booked here, not on the
    /// screens that follow.</summary>
    public virtual void OnLevelEnd(LevelResult result) { }
}
