namespace Trillium.Cloud;

/// <summary>A document as it was when it was read; it never changes. A document that is missing has a path all the same.</summary>
/// <param name="version">Grows with each change; 0 while there is no such document.</param>
public sealed class Document(DocumentPath path, Fields? fields, long version = 0)
{
    public DocumentPath Path { get; } = path;
    public string Id => Path.Id;
    public bool Exists => fields is not null;
    public long Version { get; } = version;

    /// <summary>The values, to be read only. Who wants to change them takes a copy.</summary>
    public Fields Fields { get; } = fields ?? [];
}
