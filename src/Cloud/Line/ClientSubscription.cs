namespace Trillium.Cloud;

/// <summary>What a device listens to: the documents as they were told last.</summary>
sealed class LiveAnswer(long number, Query query, Action<IReadOnlyList<Document>> changed, Action<LiveAnswer> stop) : IDisposable
{
    List<Document>? documents;

    public long Number => number;
    public long Live { get; private set; }

    public Fields Request() => new() { ["do"] = "listen", ["listener"] = number, ["query"] = Wire.Write(query) };

    public void Forget() => Live = 0;

    public void Begin(Fields message)
    {
        Live = message.Whole("live");
        var now = Wire.ReadDocuments(message.List("documents"));
        // After a cut line the same may come again.
        var isNews = documents is null || !now.Select(document => (document.Path, document.Version))
            .SequenceEqual(documents.Select(document => (document.Path, document.Version)));
        documents = now;
        if (isNews) changed(now);
    }

    public void Change(Fields message)
    {
        // Since it came, this may have ended, or gone over to another query.
        if (Live != message.Whole("live")) return;
        var news = message.List("put").OfType<Fields>()
            .Select(item => (At: (int)item.Whole("at"), Document: Wire.ReadDocument(item.Map("document")!))).ToList();
        var gone = message.List("gone").OfType<string>().Select(DocumentPath.Read).Concat(news.Select(item => item.Document.Path)).ToHashSet();
        documents = documents!.Where(document => !gone.Contains(document.Path)).ToList();
        foreach (var (at, document) in news) documents.Insert(at, document);
        changed(documents);
    }

    public void Dispose()
    {
        Forget();
        stop(this);
    }
}
