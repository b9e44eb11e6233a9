namespace Trillium.Cloud;

/// <summary>A query whose result is kept up to date. All clients with the same query share one.</summary>
sealed class LiveQuery(long id, string key, Query query)
{
    List<Document>? documents;
    /// <summary>The document versions that subscribers have received.</summary>
    Dictionary<DocumentPath, long> versions = [];

    public string Key => key;
    public HashSet<Session> Subscribers { get; } = [];

    /// <summary>Documents in memory. While they are there, a refresh reads only what has changed.</summary>
    public int CachedCount => documents?.Count ?? 0;

    public void ClearCache() => documents = null;

    /// <summary>Whether the change may affect the result.</summary>
    public bool IsAffectedBy(Document change) => change.Path.Collection == query.Collection
        && ((change.Exists && query.MayMatch(change.Fields)) || versions.ContainsKey(change.Path));

    /// <summary>Returns all documents. Call it right after <see cref="Refresh"/>, while they are in memory.</summary>
    public Fields CreateSnapshot(long subscriptionId) =>
        new() { ["listener"] = subscriptionId, ["live"] = id, ["documents"] = WireFormat.Write(documents!) };

    /// <summary>Reads the documents again and returns what has changed; null if nothing has.</summary>
    public Fields? Refresh(Store store)
    {
        var previous = versions;
        // The collection may have grown since, and the query become too expensive.
        documents = DocumentOperations.IsCheap(store, query, isLive: true)
            ? store.Find(query, documents).ConvertAll(AccessRules.Get(query.Collection).GetView) : [];
        versions = documents.ToDictionary(document => document.Path, document => document.Version);
        var put = new List<object?>();
        for (var i = 0; i < documents.Count; i++)
        {
            if (previous.Remove(documents[i].Path, out var version) && version == documents[i].Version) continue;
            put.Add(new Fields { ["at"] = (long)i, ["document"] = WireFormat.Write(documents[i]) });
        }
        if (put.Count == 0 && previous.Count == 0) return null;
        return new() { ["live"] = id, ["gone"] = previous.Keys.Select(path => (object?)path.ToString()).ToList(), ["put"] = put };
    }
}
