namespace Trillium.Kit;

/// <summary>Why a page with data from the cloud cannot show its content.</summary>
public enum PlaceholderReason
{
    /// <summary>The player's level is too low for this page, or the page is switched off in the configuration.</summary>
    Locked,
    Offline,
    /// <summary>The server is older than the game.</summary>
    Outdated,
    /// <summary>The data is being loaded.</summary>
    Loading,
    /// <summary>The player has not chosen a name or a country yet.</summary>
    ProfileIncomplete,
    Empty,
    Failed,
}
