using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Caches successful answers of the cloud for a minute. A request that is already pending is not sent again.</summary>
public sealed class CachingManager
{
    static readonly TimeSpan lifetime = TimeSpan.FromSeconds(60);

    readonly Dictionary<string, object> entries = [];
    string? userId;

    public void Clear() => entries.Clear();

    /// <param name="key">Identifies the request.</param>
    /// <param name="send">Sends the request and passes on its answer. Called only if no answer is cached or pending.</param>
    public void GetOrSend<T>(string key, Action<Action<Answer<T>>> send, Action<Answer<T>> callback)
    {
        if (userId != LoginManager.CurrentUser?.Id) Clear();
        userId = LoginManager.CurrentUser?.Id;
        if (entries.GetValueOrDefault(key) is CacheEntry<T> existing)
        {
            if (existing.Callbacks is { } callbacks)
            {
                callbacks.Add(callback);
                return;
            }
            if (Game.Current.Time.GetElapsedTime(existing.AnsweredAt) <= lifetime)
            {
                callback(existing.Answer);
                return;
            }
        }
        var entry = new CacheEntry<T> { Callbacks = [callback] };
        entries[key] = entry;
        send(answer => Complete(key, entry, answer));
    }

    /// <summary>Reads a document, and fails if it does not exist.</summary>
    /// <param name="error">Error that the callback receives if the document cannot be read.</param>
    public void Get<T>(string collection, string id, Func<Document, T> read, string error, Action<Answer<T>> callback) => GetOrSend(
        $"{collection}/{id}", onAnswer => FirestoreManager.I.GetData(collection, id, answer => onAnswer(
            answer is { Succeeded: true, Value.Exists: true } ? read(answer.Value) : Answer<T>.Failed(error))), callback);

    public void Find<T>(Query query, Func<Document, T> read, string error, Action<Answer<IReadOnlyList<T>>> callback) => GetOrSend(
        CreateKey(query), onAnswer => FirestoreManager.I.QueryData(query, answer => onAnswer(
            answer.Succeeded ? answer.Value.Select(read).ToList() : Answer<IReadOnlyList<T>>.Failed(error))), callback);

    static string CreateKey(Query query) =>
        $"{query.Collection} {string.Join(' ', query.Conditions)} {string.Join(' ', query.Orders)} {query.Limit} {query.After?.Id}";

    void Complete<T>(string key, CacheEntry<T> entry, Answer<T> answer)
    {
        var callbacks = entry.Callbacks!;
        (entry.Answer, entry.AnsweredAt, entry.Callbacks) = (answer, Game.Current.Time.GetTimestamp(), null);
        if (!answer.Succeeded && entries.GetValueOrDefault(key) == entry) entries.Remove(key);
        foreach (var callback in callbacks) SafeCall.Try("A callback of a cloud request", () => callback(answer));
    }

    sealed class CacheEntry<T>
    {
        public Answer<T> Answer;
        public long AnsweredAt;
        /// <summary>Callbacks that wait for the answer; null after it has arrived.</summary>
        public List<Action<Answer<T>>>? Callbacks;
    }
}
