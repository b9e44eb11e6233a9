using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Tells players why their name and team are gone, if the account was deleted on another device.</summary>
static class AccountDeletionNotice
{
    /// <summary>Whether this device's account in the connected cloud had a name. An account can lose its name only by being deleted.</summary>
    static Stored<bool> HadName => new("AccountHadName" + FirebaseManager.CloudId, false, StorageScope.LocalProgress);

    /// <summary>Call this before the player changes to another account.</summary>
    public static void Forget() => HadName.Delete();

    /// <summary>Call this when the account has been loaded or changed. Shows the notice if it was deleted.</summary>
    public static void Update()
    {
        // Servers of earlier versions have no id, so this one may be another than before.
        if (FirebaseManager.CloudId.Length == 0) return;
        var isDeleted = HadName.Value && SocialAccountData.UserName.Length == 0;
        HadName.Value = SocialAccountData.UserName.Length > 0;
        if (isDeleted) Game.Current.Scope.Run(Show(TeamRemovalNotice.TakeTeamName()), "Account deletion notice");
    }

    /// <param name="teamName">Name of the player's last team; empty if there was none.</param>
    public static SocialPopUpNotice Create(string teamName) => new("Your account was deleted on another device, and with it your name"
        + (teamName.Length > 0 ? $" and your seat in {ProfanityFilter.ReplaceAll(teamName)}." : "."));

    static IEnumerator<Wait> Show(string teamName)
    {
        yield return Wait.Until(() => CloudSave.IsHomeIdle);
        SocialPopUpManager.ShowPopUp(Create(teamName));
    }
}
