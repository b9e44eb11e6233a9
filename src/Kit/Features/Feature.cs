using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A part of the game beside the levels, such as an event, the daily reward or the piggy bank. It overrides the members for everything that
/// it adds.</summary>
public abstract class Feature
{
    /// <summary>Button at a side of the home screen.</summary>
    public virtual HomeButton? Button => null;

    /// <summary>Tab of the home screen.</summary>
    public virtual HomeTab? Tab => null;

    /// <summary>Invitation above the play button on the home screen.</summary>
    public virtual HomeBanner? Banner => null;

    /// <summary>Row in the shop, if the feature sells something.</summary>
    public virtual ShopRow? ShopRow => null;

    /// <summary>Popups and animations that the home screen starts by itself.</summary>
    public virtual IEnumerable<HomeStep> HomeSteps => [];

    /// <summary>Shown once at the end of a level, when the feature becomes available.</summary>
    public virtual Announcement? Announcement => null;

    /// <summary>Guests, such as ladybirds, that hide in the tiles of a level for the player to find.</summary>
    public virtual ITileGuests? Guests => null;

    /// <summary>Things that the player collects for this feature by playing levels.</summary>
    public virtual IEnumerable<LevelGain> LevelGains => [];

    /// <summary>Musical arrangement for all pieces while the feature is active, such as a season's bells. Null for none.</summary>
    public virtual Arrangement? Music => null;

    /// <summary>Picture of what the player would lose by giving up the current level, 740 x 330 units. Null for nothing.</summary>
    public virtual Box? GiveUpCost => null;

    /// <summary>Called when the home screen opens. <paramref name="visit"/> counts from 0 since the game was started.</summary>
    public virtual void OnHomeOpened(int visit) { }

    /// <summary><paramref name="level"/> is the number shown to the player, from 1.</summary>
    public virtual void OnLevelStart(int level) { }

    /// <summary>Called exactly once for each level started, as soon as its result is final. Grant the rewards of a win here, not later.</summary>
    public virtual void OnLevelEnd(LevelResult result) { }
}
