namespace Trillium.Cloud;

/// <summary>Collection and id of a document. Paths from clients are validated.</summary>
public readonly record struct DocumentPath
{
    public DocumentPath(string collection, string id)
    {
        if (!Collections.IsKnown(collection) || !Ids.IsValid(id)) throw new RequestRejectedException("There is no such document");
        (Collection, Id) = (collection, id);
    }

    DocumentPath((string, string) parts) => (Collection, Id) = parts;

    public string Collection { get; }
    public string Id { get; }

    /// <summary>Parses a path in the format of messages: collection, slash, id.</summary>
    public static DocumentPath Parse(string text)
    {
        var (collection, id) = Split(text);
        return new(collection, id);
    }

    /// <summary>Parses a stored path without validation, because earlier versions used other paths, too.</summary>
    internal static DocumentPath ParseStored(string text) => new(Split(text));

    public override string ToString() => $"{Collection}/{Id}";

    static (string, string) Split(string text) => text.LastIndexOf('/') is var slash and >= 0 ? (text[..slash], text[(slash + 1)..]) : (text, "");
}
