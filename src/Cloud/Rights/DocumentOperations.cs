namespace Trillium.Cloud;

/// <summary>What players do with documents, as far as their rights go.</summary>
static class DocumentOperations
{
    const int MostDocuments = 100, MostTerms = 12;
    /// <summary>So many are looked through, whatever is asked.</summary>
    const int Few = 1000;
    /// <summary>What is listened to is kept for as long as the line is, and the database remembers the last values of each kind of question.</summary>
    const int LongestQuestion = 2000;

    public static object? Read(Caller caller, Fields request)
    {
        var path = DocumentPath.Read(request.Text("path"));
        var rule = Rights.Of(path.Collection);
        var document = caller.Store.Read(path);
        if (document.Exists && !rule.MayRead(caller, document)) throw new Refusal("This is for somebody else");
        return Wire.Write(rule.Show(caller, document));
    }

    public static object? Find(Caller caller, Fields request) =>
        Narrow(caller, QuestionIn(request)) is { } query
            ? Wire.Write(caller.Store.Find(query).Select(document => Show(caller, document))) : new List<object?>();

    /// <summary>What a device asks, in the letters that it sent.</summary>
    public static byte[] QuestionIn(Fields request) => FieldsJson.Write(request.Map("query") ?? []) is { Length: <= LongestQuestion } question
        ? question : throw new Refusal("This question is too long");

    /// <summary>The document as the caller sees it.</summary>
    public static Document Show(Caller caller, Document document) => Rights.Of(document.Path.Collection).Show(caller, document);

    /// <summary>What the caller may see of it; null when that is nothing.</summary>
    public static Query? Narrow(Caller caller, byte[] question, bool isLive = false)
    {
        var query = Wire.ReadQuery(FieldsJson.Read(question));
        if (query.Conditions.Count + query.Orders.Count > MostTerms) throw new Refusal("This asks for too much at once");
        if (Rights.Of(query.Collection).Narrow(caller, query) is not { } narrowed) return null;
        narrowed = narrowed with
        {
            Conditions = narrowed.Conditions.Distinct().ToList(),
            Limit = Math.Min(query.Limit ?? MostDocuments, MostDocuments),
        };
        return IsCheap(caller.Store, narrowed, isLive) ? narrowed : throw new Refusal("There is too much to look through for this");
    }

    /// <summary>Whether the cloud can do this for everybody, however many there are: the answer lies ready, and who wants to hear of changes
    /// names whose. Where there are few documents, all is cheap.</summary>
    public static bool IsCheap(Store store, Query query, bool isLive)
    {
        var isReady = Index.Serves(query) || (query.Conditions.Count == 0 && query.Orders.Count == 0);
        var isOfSomebody = query.Conditions.Any(condition => condition.Comparison == Comparison.Equal);
        return (isReady && (isOfSomebody || !isLive)) || !store.HoldsMore(query.Collection, Few);
    }

    public static object? Add(Caller caller, Fields request)
    {
        var collection = request.Text("collection");
        var id = Rights.Of(collection).NextId(caller.Store.NextStamp, request.Map("fields") ?? []);
        return Write(caller, caller.Store.Read(new(collection, id)), request);
    }

    /// <summary>With a version it only changes the document that was read.</summary>
    public static object? Merge(Caller caller, Fields request)
    {
        var before = caller.Store.Read(DocumentPath.Read(request.Text("path")));
        if (request.ContainsKey("version") && request.Whole("version") != (before.Exists ? before.Version : 0)) return null;
        return Write(caller, before, request);
    }

    public static object? Delete(Caller caller, Fields request)
    {
        var path = DocumentPath.Read(request.Text("path"));
        var rule = Rights.Of(path.Collection);
        var document = caller.Store.Read(path);
        if (!document.Exists || !rule.MayRead(caller, document)) throw new Refusal("There is no such document");
        rule.Delete(caller, document);
        caller.Store.Delete(path);
        return document.Id;
    }

    static Fields Write(Caller caller, Document before, Fields request)
    {
        var rule = Rights.Of(before.Path.Collection);
        var change = request.Map("fields") ?? throw new Refusal("There is nothing to write");
        var after = rule.Write(caller, before, rule.Show(caller, before).Fields.Merge(change, caller.Store.NextStamp));
        if (after != before.Fields) before = caller.Store.Write(before.Path, after, rule.Longest(caller.Settings));
        return Wire.Write(rule.Show(caller, before));
    }
}
