namespace Trillium.Cloud;

/// <summary>Access rights to the documents of a collection. This base class allows everybody to read and nobody to write.</summary>
class AccessRule
{
    /// <summary>Restricts a query to documents that the caller may see. Null if the caller may not query any.</summary>
    public virtual Query? Restrict(Caller caller, Query query) => query;

    /// <summary>By default checks the conditions of <see cref="Restrict"/>, but only those for equality.</summary>
    public virtual bool CanRead(Caller caller, Document document) =>
        Restrict(caller, new(document.Path.Collection)) is { } query && query.MayMatch(document.Fields);

    public virtual string CreateId(Timestamp time, Fields fields) => Ids.Create(time);

    /// <summary>Returns the document without the fields that only its owner may see.</summary>
    public virtual Document GetView(Document document) => document;

    /// <summary>Returns the document with the fields that this caller may see.</summary>
    public virtual Document GetView(Caller caller, Document document) => document;

    /// <summary>Does the same for the result of a query.</summary>
    public virtual IEnumerable<Document> GetViews(Caller caller, IReadOnlyList<Document> documents) =>
        documents.Select(document => GetView(caller, document));

    /// <summary>Returns the maximum length of a document, measured as in <see cref="FieldsJson.GetEffectiveLength"/>.</summary>
    public virtual int GetMaxLength(CloudSettings settings) => settings.MaxDocumentLength;

    /// <summary>Checks all fields that the document would have after a change, and returns those to store. May also write other documents, so call it
    /// once per write. To write nothing, return the <see cref="Document.Fields"/> of <paramref name="current"/> itself.</summary>
    public virtual Fields AcceptWrite(Caller caller, Document current, Fields requested) =>
        throw new RequestRejectedException("Nobody may write this");

    /// <summary>Throws if the caller, who can read the document, may not delete it.</summary>
    public virtual void CheckDelete(Caller caller, Document document) => throw new RequestRejectedException("Nobody may delete this");
}
