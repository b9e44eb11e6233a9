using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Tells players why their name and team are gone, if the account was deleted on another device.</summary>
static class AccountDeletionNotice
{
    /// <summary>Id of the account that the player knows to be deleted.</summary>
    static readonly Stored<string> knownAccount = new("DeletedAccount", "", StorageScope.Device);

    /// <summary>Text of the notice until the player has confirmed it. The game may be closed before.</summary>
    static readonly Stored<string> unreadText = new("AccountDeletionNotice", "", StorageScope.Device);

    /// <summary>Prevents the notice for an account that is being deleted on this device, in case the cloud's answer is lost.</summary>
    public static void Suppress(string accountId) => knownAccount.Value = accountId;

    /// <summary>Shows the notice, once for each account. Call this only if the cloud has confirmed the deletion: it may also miss an account because
    /// its server runs with an older backup.</summary>
    public static void Show(string accountId)
    {
        if (knownAccount.Value == accountId) return;
        knownAccount.Value = accountId;
        unreadText.Value = CreateText(LastProfile.Name.Length > 0, TeamRemovalNotice.TakeTeamName());
        ShowIfUnread();
    }

    /// <summary>Shows the notice again if the player has not confirmed it. Call this when the game starts.</summary>
    public static void ShowIfUnread() => Game.Current.Scope.Run(ShowAtHome(), "Account deletion notice");

    /// <param name="teamName">Name of the player's last team; empty if there was none.</param>
    public static string CreateText(bool hadName, string teamName) => "Your account was deleted on another device"
        + (hadName ? ", and with it your name" : "")
        + (hadName && teamName.Length > 0 ? $" and your place in {ProfanityFilter.ReplaceAll(teamName)}" : "");

    static IEnumerator<Wait> ShowAtHome()
    {
        yield return Wait.Until(() => StateManager.I.IsHomeIdle);
        if (unreadText.Exists) SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(unreadText.Value), onNo: unreadText.Delete);
    }
}
