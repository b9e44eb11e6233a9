using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A part of the game beside the levels, such as an event. Override the members for what the feature adds.</summary>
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

    /// <summary>Tells the player after a level why to go home, such as "A full chest awaits you at home!". Null for no reason. What it announces
    /// must open there by itself.</summary>
    public virtual string? ReasonToGoHome => null;

    /// <summary>Sends the player home after a won level to see the new feature, unless they have seen it already.</summary>
    public virtual Announcement? Announcement => null;

    /// <summary>Guests, such as ladybirds, that hide in the tiles of a level for the player to find.</summary>
    public virtual ITileGuests? Guests => null;

    /// <summary>Things that the player collects for this feature by playing levels.</summary>
    public virtual IEnumerable<LevelGain> LevelGains => [];

    /// <summary>Coins that the player owns, but that the feature has yet to show. Coin counters do not include them.</summary>
    public virtual int CoinsToShow => 0;

    /// <summary>Arrangement in which the game's music is played now, such as a faster one; null for none.</summary>
    public virtual Arrangement? Music => null;

    /// <summary>Picture of what the player would lose by giving up the current level, at most 740 x 420 units. Null for nothing. Stars and found
    /// <see cref="Guests"/> are shown without it.</summary>
    public virtual Box? GiveUpCost => null;

    /// <summary>Called when the home screen opens. <paramref name="visit"/> counts from 0 since the game was started.</summary>
    public virtual void OnHomeOpened(int visit) { }

    /// <summary>Called when a level of any game mode begins or a saved one continues. <paramref name="level"/> is the player's level in the main
    /// mode, from 1.</summary>
    public virtual void OnLevelStart(int level) { }

    /// <summary>Called once when the result of a level is final. Grant the rewards of a win here, not later.</summary>
    public virtual void OnLevelEnd(LevelResult result) { }
}
