namespace Trillium.Cloud;

/// <summary>A query whose answer is kept up to date for everybody who asked it. All who ask the same share one.</summary>
sealed class LiveQuery(long id, string key, Query query)
{
    List<Document>? documents;
    /// <summary>What its listeners have been told.</summary>
    Dictionary<DocumentPath, long> versions = [];

    public string Key => key;
    public HashSet<Session> Listeners { get; } = [];

    /// <summary>How many documents it has in memory, so that only what has changed is read anew.</summary>
    public int Kept => documents?.Count ?? 0;

    public void Forget() => documents = null;

    /// <summary>Whether this change may have changed the answer.</summary>
    public bool Concerns(Document change) => change.Path.Collection == query.Collection
        && ((change.Exists && query.MayHold(change.Fields)) || versions.ContainsKey(change.Path));

    /// <summary>All that there was at the last refresh, which must have been just now.</summary>
    public Fields Everything(long listener) => new() { ["listener"] = listener, ["live"] = id, ["documents"] = Wire.Write(documents!) };

    /// <summary>What has become different since the last time; null when nothing has.</summary>
    public Fields? Refresh(Store store)
    {
        var former = versions;
        // The cloud may have grown since it was asked.
        documents = DocumentOperations.IsCheap(store, query, isLive: true)
            ? store.Find(query, documents).ConvertAll(Rights.Of(query.Collection).Show) : [];
        versions = documents.ToDictionary(document => document.Path, document => document.Version);
        var put = new List<object?>();
        for (var i = 0; i < documents.Count; i++)
        {
            if (former.Remove(documents[i].Path, out var version) && version == documents[i].Version) continue;
            put.Add(new Fields { ["at"] = (long)i, ["document"] = Wire.Write(documents[i]) });
        }
        if (put.Count == 0 && former.Count == 0) return null;
        return new() { ["live"] = id, ["gone"] = former.Keys.Select(path => (object?)path.ToString()).ToList(), ["put"] = put };
    }
}
