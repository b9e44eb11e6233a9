using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Sync;

/// <summary>The player's choice between this device's garden and that of an existing account which the device enters. Stored until it is carried out,
/// because the game may be closed meanwhile.</summary>
static class GardenChoice
{
    /// <summary>Id of the account; empty if no choice is stored.</summary>
    static readonly StoredPerCloud<string> accountId = new("cloudEntered", "", hasLegacyValue: true);
    static readonly StoredPerCloud<bool> keepsLocalGarden = new("cloudBringsGarden", false, hasLegacyValue: true);

    public static bool IsPending => accountId.Value.Length > 0;

    /// <summary>Whether the device has entered the account, so that the next exchange carries out the choice.</summary>
    public static bool IsDue => accountId.Value == SocialAccountData.UserID;

    /// <summary>Whether this device's garden replaces the account's, or the other way round.</summary>
    public static bool KeepsLocalGarden => keepsLocalGarden.Value;

    public static void Set(string account, bool keepsLocal) => (accountId.Value, keepsLocalGarden.Value) = (account, keepsLocal);

    public static void Delete() => accountId.Delete();

    /// <summary>Deletes the choice if the player has not entered that account.</summary>
    public static void DeleteIfOutdated()
    {
        if (!LoginManager.IsChangingAccount && !IsDue) Delete();
    }
}
