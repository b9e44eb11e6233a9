using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tools;

/// <summary>A cloud in which tests can make single or all requests fail.</summary>
sealed class FailingCloud(LocalCloud cloud) : ICloud, IAccounts, IDocuments, IFunctions, IDisposable
{
    /// <summary>The number of requests that succeed before one fails. Negative if none fails.</summary>
    public int RequestsBeforeFailure { get; set; } = -1;

    /// <summary>Whether every request fails. Subscriptions and <see cref="Connect"/> still work.</summary>
    public bool IsOffline { get; set; }

    /// <summary>Whether every request fails until <see cref="Connect"/> is called.</summary>
    public bool IsConnectionLost { get; set; }

    bool ICloud.IsOffline => IsOffline || IsConnectionLost;

    /// <summary>Whether a failing request is executed, and only its answer is lost. Has no effect while <see cref="IsConnectionLost"/> is
    /// set.</summary>
    public bool LosesAnswer { get; set; }

    /// <summary>The error that a failing request returns.</summary>
    public string Error { get; set; } = CloudClient.Unreachable;

    /// <summary>Whether requests are neither executed nor answered, not even with a failure.</summary>
    public bool IsSilent { get; set; }

    /// <summary>Called when a request fails. Not called while <see cref="IsConnectionLost"/> is set.</summary>
    public Action? OnFailure { get; set; }

    /// <summary>Called once before the next transaction. Tests change the transaction's document there, as another device could.</summary>
    public Action? BeforeTransaction { get; set; }

    public IAccounts Accounts => this;
    public IDocuments Documents => this;
    public IFunctions Functions => this;
    public string Id => cloud.Id;
    public string Address { get; init; } = "";
    public CloudUser? User => cloud.User;
    public DateTimeOffset Now => cloud.Now;

    public void Connect(Action<bool> callback)
    {
        IsConnectionLost = false;
        cloud.Connect(callback);
    }
    public void SignInAnonymously(Action<Answer<CloudUser>> callback) => Send(cloud.SignInAnonymously, callback);
    public void SignIn(string accessToken, Action<Answer<CloudUser>> callback) => Send(onAnswer => cloud.SignIn(accessToken, onAnswer), callback);
    public void SignIn(Credential credential, Action<Answer<CloudUser>> callback) => Send(onAnswer => cloud.SignIn(credential, onAnswer), callback);
    public void Link(Credential credential, Action<Answer<CloudUser>> callback) => Send(onAnswer => cloud.Link(credential, onAnswer), callback);
    public Fields CreateProof(Credential credential) => cloud.CreateProof(credential);
    public void GetIdToken(Action<Answer<string>> callback) => Send(cloud.GetIdToken, callback);
    public void SignOut() => cloud.SignOut();
    public void Read(string path, Action<Answer<Document>> callback) => Send(onAnswer => cloud.Read(path, onAnswer), callback);
    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> callback) => Send(onAnswer => cloud.Find(query, onAnswer), callback);
    public IDisposable Subscribe(Query query, Action<IReadOnlyList<Document>> onChanged) => cloud.Subscribe(query, onChanged);
    public void Add(string collection, Fields data, Action<Answer<string>> callback) =>
        Send(onAnswer => cloud.Add(collection, data, onAnswer), callback);
    public void Merge(string path, Fields data, Action<Answer<string>> callback) => Send(onAnswer => cloud.Merge(path, data, onAnswer), callback);
    public void Delete(string path, Action<Answer<string>> callback) => Send(onAnswer => cloud.Delete(path, onAnswer), callback);
    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> callback)
    {
        var beforeTransaction = BeforeTransaction;
        BeforeTransaction = null;
        beforeTransaction?.Invoke();
        Send(onAnswer => cloud.Transact(path, change, onAnswer), callback);
    }
    public void Call(string name, Fields arguments, Action<Answer<Fields>> callback) =>
        Send(onAnswer => cloud.Call(name, arguments, onAnswer), callback);

    public void Dispose() => cloud.Dispose();

    void Send<T>(Action<Action<Answer<T>>> request, Action<Answer<T>> callback)
    {
        void Fail() => callback(Answer<T>.Failed(Error));
        if (IsSilent) return;
        if (IsConnectionLost) Game.Current.Post(Fail);
        else if (!IsOffline && RequestsBeforeFailure-- != 0) request(callback);
        else
        {
            OnFailure?.Invoke();
            if (LosesAnswer) request(_ => Fail());
            else Game.Current.Post(Fail);
        }
    }
}
