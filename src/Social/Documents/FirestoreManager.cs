using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Reads and writes documents in the game's own cloud, despite the name. Requests fail immediately until the cloud has been
/// reached.</summary>
public sealed class FirestoreManager
{
    public static FirestoreManager I => Game.Current.Get(() => new FirestoreManager());

    static IDocuments Documents => Game.Current.Get<ICloud>().Documents;

    /// <summary>Creates a document. The callback receives its id.</summary>
    public void CreateData(string collection, Fields data, Action<Answer<string>>? callback = null) =>
        SendRequest("OnCreateData", onAnswer => Documents.Add(collection, data, onAnswer), callback);

    /// <summary>Creates a document for other players, such as a chat message. Adds the sender, the time and the expiry to
    /// <paramref name="data"/>.</summary>
    /// <param name="lifetime">How long the cloud should keep the document. The cloud's own limit may be shorter.</param>
    public void Send(string collection, Fields data, TimeSpan lifetime, Action<Answer<string>>? callback = null)
    {
        if (LoginManager.CurrentUser is not { } user)
        {
            callback?.Invoke(Answer<string>.Failed(ErrorMessage.UserNotFound));
            return;
        }
        data["sender"] = user.Id;
        data["createdAt"] = Marker.Now;
        data["ttl"] = Timestamp.From(FirebaseManager.Now + lifetime);
        CreateData(collection, data, callback);
    }

    /// <summary>Sets the given fields and keeps the others. If the document does not exist, creates it.</summary>
    public void UpdateData(string collection, string id, Fields data, Action<Answer<string>>? callback = null) =>
        SendRequest("OnUpdateData", onAnswer => Documents.Merge($"{collection}/{id}", data, onAnswer), callback);

    /// <summary>Reads a document. Succeeds for a missing one, too; <see cref="Document.Exists"/> is then false.</summary>
    public void GetData(string collection, string id, Action<Answer<Document>> callback) =>
        SendRequest("OnGetData", onAnswer => Documents.Read($"{collection}/{id}", onAnswer), callback);

    public void QueryData(Query query, Action<Answer<IReadOnlyList<Document>>> callback) =>
        SendRequest("OnQueryData", onAnswer => Documents.Find(query, onAnswer), callback);

    /// <summary>Reports the matching documents, at most 100, and again when they change, until the returned object is disposed.</summary>
    public IDisposable ListenData(Query query, Action<IReadOnlyList<Document>> callback) => Documents.Subscribe(query, callback);

    /// <summary>Deletes a document. Fails if it is missing, so that of two simultaneous calls only one succeeds.</summary>
    public void DeleteData(string collection, string id, Action<Answer<string>>? callback = null) =>
        SendRequest("OnDeleteData", onAnswer => Documents.Delete($"{collection}/{id}", onAnswer), callback);

    static void SendRequest<T>(string operation, Action<Action<Answer<T>>> send, Action<Answer<T>>? callback)
    {
        if (!FirebaseManager.IsInitialized)
        {
            Log.Warn("FirestoreManager: Please wait to Firebase App initiatlized.");
            callback?.Invoke(Answer<T>.Failed(ErrorMessage.CloudUnreachable));
            return;
        }
        send(answer =>
        {
            if (!answer.Succeeded) Log.Warn($"{operation} encountered an error: {answer.Error}");
            LoginManager.OnCloudError(answer.Error);
            callback?.Invoke(answer);
        });
    }
}
