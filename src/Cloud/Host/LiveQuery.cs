namespace Trillium.Cloud;

/// <summary>A query whose result is kept up to date. All clients with the same query and rights share one.</summary>
/// <param name="key">The query as text, restricted to what these clients may read.</param>
sealed class LiveQuery(long id, string key, Query query)
{
    List<Document>? documents;
    /// <summary>The document versions that subscribers have received.</summary>
    Dictionary<DocumentPath, long> versions = [];

    public string Key => key;
    public HashSet<Session> Subscribers { get; } = [];

    /// <summary>Total length of the documents in memory, in characters. While they are cached, a refresh parses only changed documents.</summary>
    public long CachedLength { get; private set; }

    public void ClearCache() => (documents, CachedLength) = (null, 0);

    /// <summary>Whether the change may affect the result.</summary>
    public bool IsAffectedBy(Document change) => change.Path.Collection == query.Collection
        && ((change.Exists && query.MayMatch(change.Fields)) || versions.ContainsKey(change.Path));

    /// <summary>Returns the message with all documents for a new subscriber. Call this right after <see cref="Refresh"/>.</summary>
    public Fields CreateSnapshot(long subscriptionId) =>
        new() { ["listener"] = subscriptionId, ["live"] = id, ["documents"] = WireFormat.Write(documents!) };

    /// <summary>Runs the query again and returns the message with all changes since the last time; null if there are none.</summary>
    public Fields? Refresh(Store store)
    {
        var previous = versions;
        // The collection may have grown, so that the query is too expensive now.
        documents = DocumentOperations.IsCheap(store, query, isLive: true)
            ? store.Find(query, documents).ConvertAll(AccessRules.Get(query.Collection).GetView) : [];
        CachedLength = documents.Sum(document => (long)document.JsonLength);
        versions = documents.ToDictionary(document => document.Path, document => document.Version);
        var changed = new List<object?>();
        for (var i = 0; i < documents.Count; i++)
        {
            if (previous.Remove(documents[i].Path, out var version) && version == documents[i].Version) continue;
            changed.Add(new Fields { ["at"] = (long)i, ["document"] = WireFormat.Write(documents[i]) });
        }
        if (changed.Count == 0 && previous.Count == 0) return null;
        return new() { ["live"] = id, ["gone"] = previous.Keys.Select(path => (object?)path.ToString()).ToList(), ["put"] = changed };
    }
}
