namespace Trillium.Cloud;

/// <summary>A snapshot of a document, which never changes. Missing documents have a path, too.</summary>
/// <param name="version">Increases with each change; 0 if the document does not exist.</param>
public sealed class Document(DocumentPath path, Fields? fields, long version = 0)
{
    public DocumentPath Path { get; } = path;
    public string Id => Path.Id;
    public bool Exists => fields is not null;
    public long Version { get; } = version;

    /// <summary>The instance may be shared: make a copy instead of changing it.</summary>
    public Fields Fields { get; } = fields ?? [];
}
