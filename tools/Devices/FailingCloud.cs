using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>A cloud whose connection can fail, before a request is executed or before its answer arrives.</summary>
sealed class FailingCloud(LocalCloud cloud) : ICloud, IDocuments, IFunctions
{
    /// <summary>Number of requests that still succeed; negative for all.</summary>
    public int RequestsLeft { get; set; } = -1;

    /// <summary>Whether failing requests are executed and only their answers are lost.</summary>
    public bool LosesAnswers { get; set; }

    /// <summary>Whether all requests fail until the game connects again.</summary>
    public bool IsConnectionLost { get; set; }

    public IAccounts Accounts => cloud.Accounts;
    public IFunctions Functions => this;
    public IDocuments Documents => this;
    public DateTimeOffset Now => cloud.Now;

    public void Connect(Action<bool> callback)
    {
        IsConnectionLost = false;
        cloud.Connect(callback);
    }

    public IDisposable Subscribe(Query query, Action<IReadOnlyList<Document>> onChanged) => cloud.Subscribe(query, onChanged);
    public void Read(string path, Action<Answer<Document>> callback) => Send(onAnswer => cloud.Read(path, onAnswer), callback);
    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> callback) => Send(onAnswer => cloud.Find(query, onAnswer), callback);
    public void Add(string collection, Fields data, Action<Answer<string>> callback) =>
        Send(onAnswer => cloud.Add(collection, data, onAnswer), callback);
    public void Merge(string path, Fields data, Action<Answer<string>> callback) => Send(onAnswer => cloud.Merge(path, data, onAnswer), callback);
    public void Delete(string path, Action<Answer<string>> callback) => Send(onAnswer => cloud.Delete(path, onAnswer), callback);
    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> callback) =>
        Send(onAnswer => cloud.Transact(path, change, onAnswer), callback);
    public void Call(string name, Fields arguments, Action<Answer<Fields>> callback) =>
        Send(onAnswer => cloud.Call(name, arguments, onAnswer), callback);

    void Send<T>(Action<Action<Answer<T>>> send, Action<Answer<T>> callback)
    {
        if (IsConnectionLost) Game.Current.Post(() => callback(Answer<T>.Failed(CloudClient.Unreachable)));
        else if (RequestsLeft != 0)
        {
            RequestsLeft--;
            send(callback);
        }
        else if (LosesAnswers) send(_ => callback(Answer<T>.Failed(CloudClient.Unreachable)));
        else Game.Current.Post(() => callback(Answer<T>.Failed(CloudClient.Unreachable)));
    }
}
