using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.Social;

/// <summary>Keeps answers for a minute, so that whoever asks the same again has them at once. Who asks while the answer is on its way gets the
/// same one. With another player it begins anew.</summary>
public sealed class CachingManager
{
    static readonly TimeSpan life = TimeSpan.FromSeconds(60);

    readonly Dictionary<string, object> answers = [];
    string? owner;

    /// <summary>What is asked from now on is sent.</summary>
    public void Clear() => answers.Clear();

    /// <param name="question">Tells it apart from all others.</param>
    /// <param name="send">Is used when no answer is kept.</param>
    public void Ask<T>(string question, Action<Action<Answer<T>>> send, Action<Answer<T>> callback)
    {
        if (owner != LoginManager.CurrentUser?.Id) Clear();
        owner = LoginManager.CurrentUser?.Id;
        if (answers.GetValueOrDefault(question) is Cached<T> known)
        {
            if (known.Waiting is { } waiting)
            {
                waiting.Add(callback);
                return;
            }
            if (Game.Current.Time.GetElapsedTime(known.Time) <= life)
            {
                callback(known.Answer);
                return;
            }
        }
        var asked = new Cached<T> { Waiting = [callback] };
        answers[question] = asked;
        send(answer => Take(question, asked, answer));
    }

    /// <summary>Reads a document that has to exist.</summary>
    /// <param name="failure">What is answered when it cannot be read.</param>
    public void Get<T>(string collection, string id, Func<Document, T> read, string failure, Action<Answer<T>> callback) => Ask(
        $"{collection}/{id}", send => FirestoreManager.I.GetData(collection, id, answer => send(
            answer is { Succeeded: true, Value.Exists: true } ? read(answer.Value) : Answer<T>.Failed(failure))), callback);

    public void Find<T>(Query query, Func<Document, T> read, string failure, Action<Answer<IReadOnlyList<T>>> callback) => Ask(
        Describe(query), send => FirestoreManager.I.QueryData(query, answer => send(
            answer.Succeeded ? answer.Value.Select(read).ToList() : Answer<IReadOnlyList<T>>.Failed(failure))), callback);

    static string Describe(Query query) =>
        $"{query.Collection} {string.Join(' ', query.Conditions)} {string.Join(' ', query.Orders)} {query.Limit} {query.After?.Id}";

    void Take<T>(string question, Cached<T> asked, Answer<T> answer)
    {
        var waiting = asked.Waiting!;
        (asked.Answer, asked.Time, asked.Waiting) = (answer, Game.Current.Time.GetTimestamp(), null);
        if (!answer.Succeeded && answers.GetValueOrDefault(question) == asked) answers.Remove(question);
        foreach (var callback in waiting) Guard.Try("Who asked the cloud", () => callback(answer));
    }

    sealed class Cached<T>
    {
        public Answer<T> Answer;
        public long Time;
        /// <summary>Null once the answer is there.</summary>
        public List<Action<Answer<T>>>? Waiting;
    }
}
