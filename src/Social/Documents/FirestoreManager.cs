using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>The documents that players share. Before the cloud is reached everything is refused at once.</summary>
public sealed class FirestoreManager
{
    public static FirestoreManager I => Game.Current.Get(() => new FirestoreManager());

    static IDocuments Documents => Game.Current.Get<ICloud>().Documents;

    /// <summary>Answers the id of the new document.</summary>
    public void CreateData(string collection, Fields data, Action<Answer<string>>? callback = null) =>
        Ask("OnCreateData", answer => Documents.Add(collection, data, answer), callback);

    /// <summary>Adds what the player sends to others.</summary>
    /// <param name="life">After it the cloud forgets the document.</param>
    public void Send(string collection, Fields data, TimeSpan life, Action<Answer<string>>? callback = null)
    {
        if (LoginManager.CurrentUser is not { } user)
        {
            callback?.Invoke(Answer<string>.Failed(ErrorMessage.UserNotFound));
            return;
        }
        data["sender"] = user.Id;
        data["createdAt"] = Marker.Now;
        data["ttl"] = Stamp.Of(FirebaseManager.Now + life);
        CreateData(collection, data, callback);
    }

    /// <summary>Sets the given fields and leaves all others; a missing document is made.</summary>
    public void UpdateData(string collection, string id, Fields data, Action<Answer<string>>? callback = null) =>
        Ask("OnUpdateData", answer => Documents.Merge($"{collection}/{id}", data, answer), callback);

    /// <summary>A missing document is no failure: it does not exist.</summary>
    public void GetData(string collection, string id, Action<Answer<Document>> callback) =>
        Ask("OnGetData", answer => Documents.Read($"{collection}/{id}", answer), callback);

    public void QueryData(Query query, Action<Answer<IReadOnlyList<Document>>> callback) =>
        Ask("OnQueryData", answer => Documents.Find(query, answer), callback);

    /// <summary>Tells what there is, and again after each change, until it is disposed of.</summary>
    public IDisposable ListenData(Query query, Action<IReadOnlyList<Document>> callback) => Documents.Listen(query, callback);

    /// <summary>Deleting what is not there fails, so that of two who try only one succeeds.</summary>
    public void DeleteData(string collection, string id, Action<Answer<string>>? callback = null) =>
        Ask("OnDeleteData", answer => Documents.Delete($"{collection}/{id}", answer), callback);

    static void Ask<T>(string what, Action<Action<Answer<T>>> send, Action<Answer<T>>? callback)
    {
        if (!FirebaseManager.IsInitialized)
        {
            Log.Warn("FirestoreManager: Please wait to Firebase App initiatlized.");
            callback?.Invoke(Answer<T>.Failed(ErrorMessage.FirebaseError));
            return;
        }
        send(answer =>
        {
            if (!answer.Succeeded) Log.Warn($"{what} encountered an error: {answer.Error}");
            LoginManager.Hear(answer.Error);
            callback?.Invoke(answer);
        });
    }
}
