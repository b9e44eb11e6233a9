namespace Trillium.Cloud;

/// <summary>A snapshot of a document. Also represents a missing document, which has a path but no fields.</summary>
/// <param name="version">Increases with each change. For a missing document 0, or the version of its deletion.</param>
public sealed class Document(DocumentPath path, Fields? fields, long version = 0)
{
    public DocumentPath Path { get; } = path;
    public string Id => Path.Id;
    public bool Exists => fields is not null;
    public long Version { get; } = version;

    /// <summary>Length of the stored JSON in characters, as a measure of the memory used. 0 if the document was not read from a store.</summary>
    public int JsonLength { get; init; }

    /// <summary>The instance may be shared: make a copy instead of changing it.</summary>
    public Fields Fields { get; } = fields ?? [];
}
