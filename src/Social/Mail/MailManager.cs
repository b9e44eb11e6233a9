using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>The player's mail box.</summary>
public sealed class MailManager
{
    IDisposable? listening;

    public static MailManager I => Game.Current.Get(() => new MailManager());

    public bool IsListening => listening is not null;

    /// <summary>Tells <see cref="MailListener"/> what is in the box, until the player signs out.</summary>
    /// <param name="limit">The oldest mails come first.</param>
    public void Listen(int limit)
    {
        if (!FirebaseManager.IsInitialized || !LoginManager.IsLoggedIn)
        {
            Log.Info("MailManager: Please Initialize first.");
            return;
        }
        StopListening();
        var query = new Query(Collection.UserMail).Where("uid", Comparison.Equal, LoginManager.CurrentUser!.Id) with { Limit = limit };
        listening = FirestoreManager.I.ListenData(query, found =>
        {
            var mails = found.Select(MailMessage.Read).ToList();
            Guard.Tell("A listener to mails", MailListener.I.OnReloaded, told => told(mails));
        });
        SocialListener.I.OnLoggedOut += StopListening;
        Guard.Tell("A listener to mails", MailListener.I.OnListening, told => told());
    }

    public void StopListening()
    {
        if (listening is null) return;
        listening.Dispose();
        listening = null;
        SocialListener.I.OnLoggedOut -= StopListening;
        Guard.Tell("A listener to mails", MailListener.I.OnStopListening, told => told());
    }

    /// <summary>Answers the id of the mail.</summary>
    /// <param name="life">After it the cloud throws the mail away.</param>
    public void Send(MailMessage message, TimeSpan life, Action<Answer<string>>? callback = null)
    {
        if (message.Uid.Length > 0) FirestoreManager.I.Send(Collection.UserMail, message.Write(), life, callback);
        else callback?.Invoke(Answer<string>.Failed(ErrorMessage.UserNotFound));
    }

    /// <summary>Succeeds only once for each mail, whoever tries: gifts are paid when it has.</summary>
    public void Delete(string messageId, Action<Answer<string>>? callback = null)
    {
        if (messageId.Length > 0) FirestoreManager.I.DeleteData(Collection.UserMail, messageId, callback);
        else callback?.Invoke(Answer<string>.Failed(ErrorMessage.FunctionError));
    }
}
