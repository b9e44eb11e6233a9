using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Tells players that they are no longer in their team, unless they have left it on this device. Their profile does not name that team any
/// more, so what the notice needs is stored here until the player has read it.</summary>
static class TeamRemovalNotice
{
    /// <summary>Name of the team that was last loaded from the connected cloud. Empty once the player knows that they have left it.</summary>
    static readonly StoredPerCloud<string> teamName = new("OwnTeam", "", StorageScope.LocalProgress);

    /// <summary>Id of the account that was in the team.</summary>
    static readonly StoredPerCloud<string> account = new("OwnTeam_Account", "", StorageScope.LocalProgress);

    /// <summary>Version of the player's document that contained the team; 0 if an earlier version of the game has stored the team.</summary>
    static readonly StoredPerCloud<long> userVersion = new("OwnTeam_Version", 0, StorageScope.LocalProgress);

    public static void Remember(string name) =>
        (teamName.Value, account.Value, userVersion.Value) = (name, SocialAccountData.UserID, UserManager.I.CurrentVersion);

    public static void Forget() => teamName.Delete();

    /// <summary>Returns the name of the last known team, and forgets it. Empty if there is none.</summary>
    public static string TakeTeamName()
    {
        var name = teamName.Value;
        Forget();
        return name;
    }

    /// <summary>Called when the player has no team. Shows the notice if a team is remembered for this account.</summary>
    public static void ShowIfRemoved()
    {
        // An account without a name is a new one. It can have the id of an account that was deleted or is missing in an older backup.
        var isSameAccount = account.Value == SocialAccountData.UserID && SocialAccountData.UserName.Length > 0;
        // The server may run with a backup from before the player joined the team.
        var isOutdated = UserManager.I.CurrentVersion < userVersion.Value;
        if (isSameAccount && !isOutdated) Game.Current.Scope.Run(Show(), "Team removal notice");
        else Forget();
    }

    /// <summary>Remembers the team until the player has confirmed the notice, because the game may be closed before.</summary>
    static IEnumerator<Wait> Show()
    {
        yield return Wait.Until(() => StateManager.I.IsHomeIdle);
        if (teamName.Value is not { Length: > 0 } name || SocialAccountData.HasGuild) yield break;
        SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(
            $"You are no longer in {ProfanityFilter.ReplaceAll(name)}. You can join another team or create one.",
            new Picnic { Anchor = Anchor.Center, Y = -50, Zoom = 0.62f }), onNo: Forget);
    }
}
