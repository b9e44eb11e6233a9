using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>A cloud at the other end of a cut line: it refuses everything.</summary>
public class UnreachableCloud : ICloud, IAccounts, IDocuments, IFunctions, ICloudFiles
{
    public IAccounts Accounts => this;
    public IDocuments Documents => this;
    public IFunctions Functions => this;
    public ICloudFiles Files => this;

    public CloudUser? User => null;
    public bool IsCut => true;

    public virtual void Connect(Action<bool> connected) => Port.Answer(connected, false);

    public void SignInAnonymously(Action<Answer<CloudUser>> answer) => Refuse(answer);
    public void SignIn(string accessToken, Action<Answer<CloudUser>> answer) => Refuse(answer);
    public void SignIn(Credential credential, Action<Answer<CloudUser>> answer) => Refuse(answer);
    public void Link(Credential credential, Action<Answer<CloudUser>> answer) => Refuse(answer);
    public void Rename(string displayName, Action<Answer<CloudUser>> answer) => Refuse(answer);
    public void IdToken(Action<Answer<string>> answer) => Refuse(answer);
    public void SignOut() { }

    public void Read(string path, Action<Answer<Document>> answer) => Refuse(answer);
    public void Find(Query query, Action<Answer<IReadOnlyList<Document>>> answer) => Refuse(answer);
    public IDisposable Listen(Query query, Action<IReadOnlyList<Document>> changed) => Silence.Instance;
    public void Add(string collection, Fields data, Action<Answer<string>> answer) => Refuse(answer);
    public void Merge(string path, Fields data, Action<Answer<string>> answer) => Refuse(answer);
    public void Delete(string path, Action<Answer<string>> answer) => Refuse(answer);
    public void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> answer) => Refuse(answer);

    public void Call(string name, Fields arguments, Action<Answer<Fields>> answer) => Refuse(answer);
    public void Download(string name, int largestSize, Action<Answer<byte[]>> answer) => Refuse(answer);

    static void Refuse<T>(Action<Answer<T>> answer) => Port.Answer(answer, Answer<T>.Failed(CloudClient.Cut));

    sealed class Silence : IDisposable
    {
        public static readonly Silence Instance = new();

        public void Dispose() { }
    }
}
