namespace Trillium.Cloud;

/// <summary>Where a document lies: in a collection that the cloud knows, under an id. Nothing else makes a path, so no text that a message
/// brings leads anywhere unseen.</summary>
public readonly record struct DocumentPath
{
    /// <summary>Throws a <see cref="Refusal"/> when there can be no such document.</summary>
    public DocumentPath(string collection, string id)
    {
        if (!Collections.IsKnown(collection) || !Ids.IsId(id)) throw new Refusal("There is no such document");
        (Collection, Id) = (collection, id);
    }

    DocumentPath((string, string) parts) => (Collection, Id) = parts;

    public string Collection { get; }
    public string Id { get; }

    /// <summary>As messages write it, with a slash between collection and id.</summary>
    public static DocumentPath Read(string text)
    {
        var (collection, id) = Split(text);
        return new(collection, id);
    }

    /// <summary>As the store has it. Those of earlier versions may lie where none would be written today.</summary>
    internal static DocumentPath Stored(string text) => new(Split(text));

    public override string ToString() => $"{Collection}/{Id}";

    static (string, string) Split(string text) =>
        text.LastIndexOf('/') is var end and >= 0 ? (text[..end], text[(end + 1)..]) : (text, "");
}
