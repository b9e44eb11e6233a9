using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>The documents that players share. Who is signed in sees and changes those that are meant for them.</summary>
public interface IDocuments
{
    /// <summary>A missing document is no failure: it does not exist.</summary>
    void Read(string path, Action<Answer<Document>> answer);
    void Find(Query query, Action<Answer<IReadOnlyList<Document>>> answer);

    /// <summary>Tells what is there, and again whenever it has changed, until it is disposed of.</summary>
    IDisposable Listen(Query query, Action<IReadOnlyList<Document>> changed);

    /// <summary>Answers the id that the new document was given.</summary>
    void Add(string collection, Fields data, Action<Answer<string>> answer);

    /// <summary>Sets the given fields, nested ones too, and leaves all others; a missing document is made.</summary>
    void Merge(string path, Fields data, Action<Answer<string>> answer);

    /// <summary>Deleting what is not there fails, so that only one of two who try has done it.</summary>
    void Delete(string path, Action<Answer<string>> answer);

    /// <summary>Changes a document by what it holds in that moment. The change may be asked for several times; null leaves all as it is.</summary>
    void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> answer);
}
