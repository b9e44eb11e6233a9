using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>Documents in the cloud. Which ones can be read and written depends on the signed-in user.</summary>
public interface IDocuments
{
    /// <summary>Reads a document. Succeeds for a missing one, too; <see cref="Document.Exists"/> is then false.</summary>
    void Read(string path, Action<Answer<Document>> callback);
    /// <summary>Finds the matching documents, at most 100 per query.</summary>
    void Find(Query query, Action<Answer<IReadOnlyList<Document>>> callback);

    /// <summary>Reports the matching documents, at most 100, and again when they change, until the returned object is disposed.</summary>
    IDisposable Subscribe(Query query, Action<IReadOnlyList<Document>> onChanged);

    /// <summary>Creates a document. The callback receives its id.</summary>
    void Add(string collection, Fields data, Action<Answer<string>> callback);

    /// <summary>Sets the given fields, including nested ones, and keeps all others. If the document does not exist, creates it.</summary>
    void Merge(string path, Fields data, Action<Answer<string>> callback);

    /// <summary>Deletes a document. Fails if it is missing, so that of two simultaneous calls only one succeeds.</summary>
    void Delete(string path, Action<Answer<string>> callback);

    /// <summary>Changes a document in a transaction. <paramref name="change"/> returns the fields to merge, or null to write nothing, and may be
    /// called several times.</summary>
    void Transact(string path, Func<Document, Fields?> change, Action<Answer<Document>> callback);
}
