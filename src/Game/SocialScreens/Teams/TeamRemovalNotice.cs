using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A kind word for who is no longer in their team, also when that happened while the game was closed. Who leaves needs none.</summary>
static class TeamFarewell
{
    /// <summary>The team that the player was seen in last, and by which account.</summary>
    static readonly Stored<string> team = new("OwnTeam", "", Fate.Progress), account = new("OwnTeam_Account", "", Fate.Progress);

    public static void Remember(string name) => (team.Value, account.Value) = (name, SocialAccountData.UserID);

    public static void Forget() => team.Delete();

    /// <summary>The player is in no team: says so, once home is at rest, to who does not know it.</summary>
    public static void Tell()
    {
        var (name, isOther) = (team.Value, account.Value != SocialAccountData.UserID);
        Forget();
        if (name.Length > 0 && !isOther) Game.Current.Scope.Run(Say(name), "A farewell");
    }

    static IEnumerator<Wait> Say(string name)
    {
        yield return Wait.Until(() => CloudSave.IsAtRest);
        SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(
            $"You are no longer in {ProfanityFilter.ReplaceAll(name)}. Many other teams keep a seat for you.",
            new Picnic { Anchor = Anchor.Center, Zoom = 0.62f }));
    }
}
