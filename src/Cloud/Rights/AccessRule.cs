namespace Trillium.Cloud;

/// <summary>Who may do what with a collection's documents. This one lets everybody read and nobody write.</summary>
class Rule
{
    /// <summary>The query as far as it concerns this caller; null when nothing does.</summary>
    public virtual Query? Narrow(Caller caller, Query query) => query;

    public virtual bool MayRead(Caller caller, Document document) =>
        Narrow(caller, new(document.Path.Collection)) is { } query && query.MayHold(document.Fields);

    /// <summary>The id of a document that is about to be made.</summary>
    public virtual string NextId(Stamp stamp, Fields fields) => Ids.Next(stamp);

    /// <summary>The document as everybody sees it who may read it.</summary>
    public virtual Document Show(Document document) => document;

    /// <summary>The document as the caller sees it.</summary>
    public virtual Document Show(Caller caller, Document document) => document;

    /// <summary>How many letters a whole document may have.</summary>
    public virtual int Longest(CloudSettings settings) => settings.LongestDocument;

    /// <summary>What will be written, given what was there and what the caller wants there: the former fields themselves when nothing is to change,
    /// a <see cref="Refusal"/> when that may not be.</summary>
    public virtual Fields Write(Caller caller, Document before, Fields after) => throw new Refusal("Nobody may write this");

    public virtual void Delete(Caller caller, Document document) => throw new Refusal("Nobody may delete this");
}
