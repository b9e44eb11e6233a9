using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Social;

/// <summary>Shared documents. Requests fail immediately until the cloud has been reached.</summary>
public sealed class FirestoreManager
{
    public static FirestoreManager I => Game.Current.Get(() => new FirestoreManager());

    static IDocuments Documents => Game.Current.Get<ICloud>().Documents;

    /// <summary>Creates a document. The callback receives its id.</summary>
    public void CreateData(string collection, Fields data, Action<Answer<string>>? callback = null) =>
        SendRequest("OnCreateData", answer => Documents.Add(collection, data, answer), callback);

    /// <summary>Creates a document that the player sends to others.</summary>
    /// <param name="lifetime">After this time the cloud deletes the document.</param>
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

    /// <summary>Sets the given fields and keeps the others. Creates a missing document.</summary>
    public void UpdateData(string collection, string id, Fields data, Action<Answer<string>>? callback = null) =>
        SendRequest("OnUpdateData", answer => Documents.Merge($"{collection}/{id}", data, answer), callback);

    /// <summary>Succeeds for a missing document, too; <see cref="Document.Exists"/> is then false.</summary>
    public void GetData(string collection, string id, Action<Answer<Document>> callback) =>
        SendRequest("OnGetData", answer => Documents.Read($"{collection}/{id}", answer), callback);

    public void QueryData(Query query, Action<Answer<IReadOnlyList<Document>>> callback) =>
        SendRequest("OnQueryData", answer => Documents.Find(query, answer), callback);

    /// <summary>Reports the matching documents now and after each change, until the returned object is disposed.</summary>
    public IDisposable ListenData(Query query, Action<IReadOnlyList<Document>> callback) => Documents.Subscribe(query, callback);

    /// <summary>Fails for a missing document, so that of two simultaneous calls only one succeeds.</summary>
    public void DeleteData(string collection, string id, Action<Answer<string>>? callback = null) =>
        SendRequest("OnDeleteData", answer => Documents.Delete($"{collection}/{id}", answer), callback);

    static void SendRequest<T>(string operation, Action<Action<Answer<T>>> send, Action<Answer<T>>? callback)
    {
        if (!FirebaseManager.IsInitialized)
        {
            Log.Warn("FirestoreManager: Please wait to Firebase App initiatlized.");
            callback?.Invoke(Answer<T>.Failed(ErrorMessage.FirebaseError));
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
