namespace Trillium.Cloud;

/// <summary>A query to which this client has subscribed, with its latest result.</summary>
sealed class ClientSubscription(long id, Query query, Action<IReadOnlyList<Document>> onChanged, Action<ClientSubscription> onDisposed) : IDisposable
{
    List<Document>? documents;

    public long Id => id;
    /// <summary>The cloud's id for the live query; 0 while there is none.</summary>
    public long LiveQueryId { get; private set; }

    public Fields CreateRequest() => new() { ["do"] = "listen", ["listener"] = id, ["query"] = WireFormat.Write(query) };

    /// <summary>Ignores changes until the cloud has sent a complete result again.</summary>
    public void Detach() => LiveQueryId = 0;

    public void SetResult(Fields message)
    {
        LiveQueryId = message.GetLong("live");
        var newDocuments = WireFormat.ReadDocuments(message.GetList("documents"));
        // After a reconnect the cloud sends the result again, even if nothing has changed.
        var hasChanged = documents is null || !newDocuments.Select(document => (document.Path, document.Version))
            .SequenceEqual(documents.Select(document => (document.Path, document.Version)));
        documents = newDocuments;
        if (hasChanged) onChanged(newDocuments);
    }

    public void ApplyChange(Fields message)
    {
        // Ignore changes of a live query that this subscription no longer uses.
        if (LiveQueryId != message.GetLong("live")) return;
        var updated = message.GetList("put").OfType<Fields>()
            .Select(item => (Index: (int)item.GetLong("at"), Document: WireFormat.ReadDocument(item.GetFields("document")!))).ToList();
        var changedPaths = message.GetList("gone").OfType<string>().Select(DocumentPath.Parse).Concat(updated.Select(item => item.Document.Path))
            .ToHashSet();
        documents = documents!.Where(document => !changedPaths.Contains(document.Path)).ToList();
        foreach (var (index, document) in updated) documents.Insert(index, document);
        onChanged(documents);
    }

    public void Dispose()
    {
        Detach();
        onDisposed(this);
    }
}
