using Trillium.Engine;
using Trillium.Social;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Tells players why their name and team are gone, if the account was deleted on another device.</summary>
static class AccountDeletionNotice
{
    /// <summary>Id of the account that the player knows to be deleted.</summary>
    static readonly Stored<string> knownAccount = new("DeletedAccount", "", StorageScope.Device);

    /// <summary>Prevents the notice for an account that is being deleted on this device, in case the cloud's answer is lost.</summary>
    public static void Suppress(string accountId) => knownAccount.Value = accountId;

    /// <summary>Shows the notice, once for each account. Call this only if the cloud has confirmed the deletion: it may also miss an account because
    /// its server runs with an older backup.</summary>
    public static void Show(string accountId)
    {
        if (knownAccount.Value == accountId) return;
        knownAccount.Value = accountId;
        Game.Current.Scope.Run(ShowAtHome(LastProfile.Name.Length > 0, TeamRemovalNotice.TakeTeamName()), "Account deletion notice");
    }

    /// <param name="teamName">Name of the player's last team; empty if there was none.</param>
    public static SocialPopUpNotice Create(bool hadName, string teamName) => new("Your account was deleted on another device"
        + (hadName ? ", and with it your name" : "")
        + (hadName && teamName.Length > 0 ? $" and your seat in {ProfanityFilter.ReplaceAll(teamName)}." : "."));

    static IEnumerator<Wait> ShowAtHome(bool hadName, string teamName)
    {
        yield return Wait.Until(() => CloudSave.IsHomeIdle);
        SocialPopUpManager.ShowPopUp(Create(hadName, teamName));
    }
}
