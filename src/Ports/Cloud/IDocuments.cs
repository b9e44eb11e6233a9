using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>Shared documents. The signed-in user determines which ones can be read and written.</summary>
public interface IDocuments
{
    /// <summary>Succeeds for a missing document, too; <see cref="Document.Exists"/> is then false.</summary>
    void Read(string path, Action<Answer<Document>> callback);
    void Find(Query query, Action<Answer<IReadOnlyList<Document>>> callback);

    /// <summary>Reports the matching documents now and after each change, until the returned object is disposed.</summary>
    IDisposable Subscribe(Query query, Action<IReadOnlyList<Document>> onChanged);

    /// <summary>Returns the id of the new document.</summary>
    void Add(string collection, Fields data, Action<Answer<string>> callback);

    /// <summary>Sets the given fields, including nested ones, and keeps all others. Creates a missing document.</summary>
    void Merge(string path, Fields data, Action<Answer<string>> callback);

    /// <summary>Fails for a missing document, so that of two simultaneous calls only one succeeds.</summary>
    void Delete(string path, Action<Answer<string>> callback);

    /// <summary>Changes a document in a transaction. Calls <paramref name="change"/> with its current fields, and again if they have changed
    /// meanwhile. If it returns null, nothing is written.</summary>
    void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> callback);
}
