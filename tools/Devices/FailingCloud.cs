using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>A cloud whose line can be cut, or lose an answer to what was done.</summary>
sealed class CutCloud(LocalCloud cloud) : ICloud, IDocuments, IFunctions
{
    /// <summary>How many more requests go well; below 0 for all.</summary>
    public int Left { get; set; } = -1;

    /// <summary>What goes wrong then: the request is done and only its answer lost.</summary>
    public bool LosesAnswer { get; set; }

    public IAccounts Accounts => cloud.Accounts;
    public IFunctions Functions => this;
    public IDocuments Documents => this;
    public DateTimeOffset Now => cloud.Now;

    public void Connect(Action<bool> callback) => cloud.Connect(callback);
    public IDisposable Subscribe(Query query, Action<IReadOnlyList<Document>> onChanged) => cloud.Subscribe(query, onChanged);
    public void Read(string path, Action<Answer<Document>> callback) => Ask(told => cloud.Read(path, told), callback);
    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> callback) => Ask(told => cloud.Find(query, told), callback);
    public void Add(string collection, Fields data, Action<Answer<string>> callback) => Ask(told => cloud.Add(collection, data, told), callback);
    public void Merge(string path, Fields data, Action<Answer<string>> callback) => Ask(told => cloud.Merge(path, data, told), callback);
    public void Delete(string path, Action<Answer<string>> callback) => Ask(told => cloud.Delete(path, told), callback);
    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> callback) =>
        Ask(told => cloud.Transact(path, change, told), callback);
    public void Call(string name, Fields arguments, Action<Answer<Fields>> callback) => Ask(told => cloud.Call(name, arguments, told), callback);

    void Ask<T>(Action<Action<Answer<T>>> send, Action<Answer<T>> answer)
    {
        if (Left != 0)
        {
            Left--;
            send(answer);
        }
        else if (LosesAnswer) send(_ => answer(Answer<T>.Failed(CloudClient.Unreachable)));
        else Game.Current.Post(() => answer(Answer<T>.Failed(CloudClient.Unreachable)));
    }
}
