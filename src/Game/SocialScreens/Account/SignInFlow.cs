using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Identity;
using Trillium.Kit;
using Trillium.Social;
using Trillium.Sync;
using ProvenIdentity = Trillium.Ports.Identity;

namespace Trillium.SocialScreens;

/// <summary>Signs in with an identity provider, and links the identity to the current account or switches to another one.</summary>
public sealed class SignInFlow
{
    const string ErrorText = "That did not work. Nothing has changed.";

    /// <summary>Message while it is unknown whether the cloud has linked the device. The next sign-in finds out.</summary>
    const string PendingText = "The server does not answer. As soon as it does, you will see whether this device is linked.";

    /// <summary>Replaces <see cref="PendingText"/> if the player has chosen the account's garden.</summary>
    const string PendingGardenText =
        "The server does not answer. If it links this device later, you get the account's garden and lose what you win until then.";

    /// <summary>Message for the player at the end; empty after a success or if the player has cancelled.</summary>
    string message = ErrorText;
    bool hasSucceeded;

    public static IEnumerator<Wait> Run(SignInType type)
    {
        var flow = new SignInFlow();
        try
        {
            yield return Wait.For(flow.SignIn(type));
        }
        finally
        {
            SocialPopUpManager.HideLoading();
        }
        if (flow.message.Length > 0) SocialPopUpManager.ShowPopUp(new SocialPopUpNotice(flow.message));
        if (!flow.hasSucceeded) yield break;
        SocialAccountData.DidLogout(type).Delete();
        // Close the popups, because the garden that the player has chosen is applied as soon as nothing is open on the home screen.
        StateManager.I.ExitPopUpAll();
        Game.Current.Scope.Run(CloudSave.I.Sync(), "Cloud save");
    }

    IEnumerator<Wait> SignIn(SignInType type)
    {
        var (isWaiting, identity) = (true, default(ProvenIdentity));
        LoginManager.I.AuthToProvider(type, result => (isWaiting, identity) = (false, result));
        yield return Wait.Until(() => !isWaiting);
        if (identity is null)
        {
            message = "";
            yield break;
        }
        SocialPopUpManager.ShowLoading();
        var accountCheck = new Request<bool>(onAnswer => CheckAccountExists(type, identity, onAnswer));
        yield return accountCheck;
        var ownerRequest = new Request<Document?>(onAnswer => FindOwner(type, identity, onAnswer));
        yield return ownerRequest;
        if (!accountCheck.Succeeded || !ownerRequest.Succeeded || UserManager.I.CurrentUser is null) yield break;

        UID2Controller.GenerateToken(identity.Email);
        if (!accountCheck.Value) yield return Wait.For(IsLinked(type) ? OfferNewAccount(type, identity) : Link(type, identity));
        else if (ownerRequest.Value?.Id == SocialAccountData.UserID) Succeed();
        else yield return Wait.For(SwitchAccount(type, identity, ownerRequest.Value));
        if (hasSucceeded && identity.Name.Length > 0 && UserManager.I.CurrentUser is not null && SocialAccountData.UserName.Length == 0)
            UserManager.I.UpdateProfile(new() { ["displayName"] = identity.Name });
    }

    void Succeed() => (message, hasSucceeded) = ("", true);

    /// <summary>Links a new identity to the current account.</summary>
    IEnumerator<Wait> Link(SignInType type, ProvenIdentity identity)
    {
        bool? isLinked = null;
        void OnLinked(bool success) => isLinked = success;
        SocialListener.I.OnLinked += OnLinked;
        try
        {
            LoginManager.I.LinkToProvider(type, identity);
            yield return Wait.Until(() => isLinked is not null);
        }
        finally
        {
            SocialListener.I.OnLinked -= OnLinked;
        }
        if (isLinked == true) Succeed();
    }

    /// <summary>Offers a new account, because the current one is linked to another identity of this provider.</summary>
    IEnumerator<Wait> OfferNewAccount(SignInType type, ProvenIdentity identity)
    {
        var isConfirmed = false;
        yield return SocialPopUpManager.ShowPopUp(new SocialPopUpNewAccount(AccountChange.Find(null)), onYes: () => isConfirmed = true).Closed;
        if (isConfirmed) yield return Wait.For(EnterAccount(type, identity, "", keepsLocalGarden: true));
        else message = "";
    }

    /// <summary>Switches to the identity's account. If it has another garden (saved progress), the player first chooses which garden to keep. Also
    /// asks the player if this device would leave its team, or if the account has another name: it may be somebody else's.</summary>
    IEnumerator<Wait> SwitchAccount(SignInType type, ProvenIdentity identity, Document? owner)
    {
        var garden = owner is null ? null : AccountCopy.Read(owner.Fields);
        // This device was linked before, perhaps on another server: merge the changes of both.
        var canMerge = garden is not null && DeviceGarden.HasCommonCopy(garden);
        yield return Wait.For(OwnTeam.I.WaitUntilLoaded());
        if (!OwnTeam.I.IsUpToDate) yield break;
        var (change, isConfirmed, keepsLocalGarden) = (AccountChange.Find(owner), true, canMerge ? (bool?)null : true);
        if (garden is not null && !canMerge)
        {
            var popUp = SocialPopUpManager.ShowPopUp(new SocialPopUpSwitchAccount(DeviceGarden.Snapshot, garden, change));
            yield return popUp.Closed;
            (isConfirmed, keepsLocalGarden) = (popUp.KeepsLocalGarden is not null, popUp.KeepsLocalGarden);
        }
        else if (change.Warning.Length > 0)
        {
            isConfirmed = false;
            yield return SocialPopUpManager.ShowPopUp(TeamConfirmation.Link(change), onYes: () => isConfirmed = true).Closed;
        }
        if (isConfirmed) yield return Wait.For(EnterAccount(type, identity, owner?.Id ?? "", keepsLocalGarden));
        else message = "";
    }

    /// <param name="accountId">Id of the identity's account; empty if it is unknown.</param>
    /// <param name="keepsLocalGarden">Whether this device's garden replaces the account's, or the other way round; null to merge both.</param>
    IEnumerator<Wait> EnterAccount(SignInType type, ProvenIdentity identity, string accountId, bool? keepsLocalGarden)
    {
        SocialPopUpManager.ShowLoading();
        TeamRemovalNotice.Forget();
        yield return Wait.Until(() => !LoginManager.IsLoggingIn);
        var previousUser = LoginManager.CurrentUser;
        GardenChoice.Set(keepsLocalGarden is null ? "" : accountId, keepsLocalGarden == true);
        LoginManager.I.SignIn(type, identity, accountId);
        yield return Wait.Until(() => !LoginManager.IsLoggingIn);
        // The identity may belong to the current account if the game was interrupted while linking it.
        var hasEntered = !LoginManager.HasFailed;
        if (!hasEntered)
        {
            // Opens the new account if only the cloud's answer was lost, otherwise the previous one.
            LoginManager.I.SignInAgain();
            yield return Wait.Until(() => !LoginManager.IsLoggingIn);
            hasEntered = LoginManager.CurrentUser?.Id != previousUser?.Id;
        }
        if (hasEntered) Succeed();
        else if (LoginManager.IsChangingAccount) message = keepsLocalGarden == false ? PendingGardenText : PendingText;
    }

    static bool IsLinked(SignInType type) => UserManager.I.CurrentUser?.Find(SignInConst.SignInUserKeys[type]) is not null;

    static void CheckAccountExists(SignInType type, ProvenIdentity identity, Action<Answer<bool>> callback)
    {
        // A device code always belongs to an account.
        if (type == SignInType.Device) callback(true);
        else UserManager.I.CheckUserProvider(type, identity, callback);
    }

    static void FindOwner(SignInType type, ProvenIdentity identity, Action<Answer<Document?>> callback)
    {
        if (type == SignInType.Device)
            FirestoreManager.I.GetData(Collection.User, identity.Subject, found => callback(found.Convert(user => (Document?)user)));
        else UserManager.I.GetUserInfo(type, identity.Subject, callback);
    }
}
