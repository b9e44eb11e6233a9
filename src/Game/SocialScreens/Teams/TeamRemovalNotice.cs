using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Tells players that they have been removed from their team, even if that happened while the game was closed. Players who have left it
/// themselves are not told.</summary>
static class TeamRemovalNotice
{
    /// <summary>The last known team of the player, and the account to which it belongs.</summary>
    static readonly Stored<string> team = new("OwnTeam", "", StorageScope.Progress), account = new("OwnTeam_Account", "", StorageScope.Progress);

    public static void Remember(string name) => (team.Value, account.Value) = (name, SocialAccountData.UserID);

    public static void Forget() => team.Delete();

    /// <summary>Called when the player has no team. Shows the notice as soon as the home screen is idle, unless the player knows it
    /// already.</summary>
    public static void ShowIfRemoved()
    {
        var (name, isOtherAccount) = (team.Value, account.Value != SocialAccountData.UserID);
        Forget();
        if (name.Length > 0 && !isOtherAccount) Game.Current.Scope.Run(Show(name), "Team removal notice");
    }

    static IEnumerator<Wait> Show(string name)
    {
        yield return Wait.Until(() => CloudSave.IsHomeIdle);
        SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(
            $"You are no longer in {ProfanityFilter.ReplaceAll(name)}. Many other teams have a seat for you.",
            new Picnic { Anchor = Anchor.Center, Zoom = 0.62f }));
    }
}
