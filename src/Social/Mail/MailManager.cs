using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Sends mails to other players, and subscribes to the player's own mailbox.</summary>
public sealed class MailManager
{
    IDisposable? subscription;

    public static MailManager I => Game.Current.Get(() => new MailManager());

    public bool IsListening => subscription is not null;

    /// <summary>Subscribes to the mailbox, at most until the player signs out, and raises the events of <see cref="MailListener"/>.</summary>
    /// <param name="limit">Maximum number of mails. Mails with gifts have priority.</param>
    public void Listen(int limit)
    {
        if (!FirebaseManager.IsInitialized || !LoginManager.IsLoggedIn)
        {
            Log.Info("MailManager: Please Initialize first.");
            return;
        }
        StopListening();
        var query = new Query(Collection.UserMail).Where("uid", Comparison.Equal, LoginManager.CurrentUser!.Id) with { Limit = limit };
        subscription = FirestoreManager.I.ListenData(query, found =>
        {
            var mails = found.Select(MailMessage.Read).ToList();
            SafeCall.Raise("A listener to mails", MailListener.I.OnReloaded, handler => handler(mails));
        });
        SocialListener.I.OnLoggedOut += StopListening;
        SafeCall.Raise("A listener to mails", MailListener.I.OnListening, handler => handler());
    }

    public void StopListening()
    {
        if (subscription is null) return;
        subscription.Dispose();
        subscription = null;
        SocialListener.I.OnLoggedOut -= StopListening;
        SafeCall.Raise("A listener to mails", MailListener.I.OnStopListening, handler => handler());
    }

    /// <summary>Sends a mail. The callback receives its id.</summary>
    /// <param name="lifetime">How long the cloud should keep the mail. The cloud's own limit may be shorter.</param>
    public void Send(MailMessage message, TimeSpan lifetime, Action<Answer<string>>? callback = null)
    {
        if (message.Uid.Length > 0) FirestoreManager.I.Send(Collection.UserMail, message.Write(), lifetime, callback);
        else callback?.Invoke(Answer<string>.Failed(ErrorMessage.UserNotFound));
    }

    /// <summary>Deletes a mail. Fails if the mail no longer exists.</summary>
    public void Delete(string messageId, Action<Answer<string>>? callback = null)
    {
        if (messageId.Length > 0) FirestoreManager.I.DeleteData(Collection.UserMail, messageId, callback);
        else callback?.Invoke(Answer<string>.Failed(ErrorMessage.InvalidRequest));
    }
}
