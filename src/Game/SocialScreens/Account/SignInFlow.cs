using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Social;
using ProvenIdentity = Trillium.Ports.Identity;

namespace Trillium.SocialScreens;

/// <summary>Leads from a way of signing in to the account behind it: it is linked to the present one, or entered, whose garden the player then
/// chooses. Wherever it ends, exactly one account is signed in, and that is the former one unless all went well.</summary>
public sealed class SignInRoad
{
    const string Failed = "That did not work. You are where you were.";

    /// <summary>What is told at the end; empty when the player turned back, for they know.</summary>
    string outcome = Failed;
    bool hasArrived;

    static string Own => SocialAccountData.UserID;

    public static IEnumerator<Wait> Walk(SignInType type)
    {
        var road = new SignInRoad();
        try
        {
            yield return Wait.For(road.Steps(type));
        }
        finally
        {
            SocialPopUpManager.HideLoading();
        }
        if (road.outcome.Length > 0) SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(road.outcome));
        if (!road.hasArrived) yield break;
        SocialAccountData.DidLogout(type).Delete();
        // Home shows the garden that was chosen as soon as nothing lies over it.
        StateManager.I.ExitPopUpAll();
        Game.Current.Scope.Run(CloudSave.I.Sync(), "Cloud save");
    }

    IEnumerator<Wait> Steps(SignInType type)
    {
        var (isAsked, identity) = (true, default(ProvenIdentity));
        LoginManager.I.AuthToProvider(type, who => (isAsked, identity) = (false, who));
        yield return Wait.Until(() => !isAsked);
        if (identity is null)
        {
            outcome = "";
            yield break;
        }
        SocialPopUpManager.ShowLoading();
        var known = new Reply<bool>(answer => HasAccount(type, identity, answer));
        yield return known;
        var owner = new Reply<Document?>(answer => FindOwner(type, identity, answer));
        yield return owner;
        if (!known.Succeeded || !owner.Succeeded || Own.Length == 0) yield break;

        UID2Controller.GenerateToken(identity.Email);
        if (!known.Value) yield return Wait.For(IsTaken(type) ? Part(type, identity) : Link(type, identity));
        else if (owner.Value?.Id == Own) Arrive();
        else yield return Wait.For(Change(type, identity, owner.Value));
        if (hasArrived && identity.Name.Length > 0 && SocialAccountData.UserName.Length == 0)
            UserManager.I.UpdateProfile(new() { ["displayName"] = identity.Name });
    }

    void Arrive() => (outcome, hasArrived) = ("", true);

    /// <summary>Nobody has signed in so before: from now on it opens the present account.</summary>
    IEnumerator<Wait> Link(SignInType type, ProvenIdentity identity)
    {
        bool? isLinked = null;
        void Take(bool success) => isLinked = success;
        SocialListener.I.OnLinked += Take;
        try
        {
            LoginManager.I.LinkToProvider(type, identity);
            yield return Wait.Until(() => isLinked is not null);
        }
        finally
        {
            SocialListener.I.OnLinked -= Take;
        }
        if (isLinked == true) Arrive();
    }

    /// <summary>The present account belongs to another person there, so this one needs an account of their own.</summary>
    IEnumerator<Wait> Part(SignInType type, ProvenIdentity identity)
    {
        var isWanted = false;
        yield return SocialPopUpManager.ShowPopUp(new SocialPopUpNewAccount(), yes: () => isWanted = true).Closed;
        if (isWanted) yield return Wait.For(Enter(type, identity, "", bringsGarden: true));
        else outcome = "";
    }

    /// <summary>Another account belongs to it, perhaps with a garden of its own.</summary>
    IEnumerator<Wait> Change(SignInType type, ProvenIdentity identity, Document? owner)
    {
        var bringsGarden = true;
        if (owner is not null && CloudSave.GardenOf(owner.Fields) is { } other)
        {
            var question = SocialPopUpManager.ShowPopUp(new SocialPopUpSwitchAccount(CloudSave.Here, other));
            yield return question.Closed;
            if (question.KeepsThis is not { } keepsThis)
            {
                outcome = "";
                yield break;
            }
            bringsGarden = keepsThis;
        }
        yield return Wait.For(Enter(type, identity, owner?.Id ?? "", bringsGarden));
    }

    IEnumerator<Wait> Enter(SignInType type, ProvenIdentity identity, string account, bool bringsGarden)
    {
        var (former, home) = (LastLoginInfo.Saved, Own);
        SocialPopUpManager.ShowLoading();
        CloudSave.Choose(account, bringsGarden);
        yield return Wait.Until(() => !LoginManager.IsLoggingIn);
        LoginManager.I.SignIn(type, identity);
        yield return Wait.Until(() => !LoginManager.IsLoggingIn);
        if (Own.Length > 0 && Own != home)
        {
            // What this device has told and refused concerned the former account.
            Rankings.I.Forget();
            foreach (var way in SignInConst.SignInProviderKeys.Keys) SocialAccountData.DidLogout(way).Delete();
            Arrive();
            yield break;
        }
        // The former account comes back, now or as soon as the cloud can be reached.
        CloudSave.ForgetChoice();
        LastLoginInfo.Saved = former;
        LoginManager.I.SignIn(SignInType.Guest, guestId: home);
        yield return Wait.Until(() => !LoginManager.IsLoggingIn);
        LastLoginInfo.Saved ??= former;
    }

    static bool IsTaken(SignInType type) => UserManager.I.CurrentUser?.Find(SignInConst.SignInUserKeys[type]) is not null;

    static void HasAccount(SignInType type, ProvenIdentity identity, Action<Answer<bool>> answer)
    {
        // A code is shown by an account.
        if (type == SignInType.Device) answer(true);
        else UserManager.I.CheckUserProvider(type, identity.Subject, answer);
    }

    static void FindOwner(SignInType type, ProvenIdentity identity, Action<Answer<Document?>> answer)
    {
        if (type == SignInType.Device)
            FirestoreManager.I.GetData(Collection.User, identity.Subject, found => answer(found.Convert(user => (Document?)user)));
        else UserManager.I.GetUserInfo(type, identity.Subject, answer);
    }
}
