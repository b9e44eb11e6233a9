namespace Trillium.Cloud;

/// <summary>Executes clients' requests to read, find, write and delete documents, with the rights of the caller.</summary>
static class DocumentOperations
{
    const int MaxQueryResults = 100, MaxConditionsAndOrders = 5;
    /// <summary>Maximum number of documents in a collection that clients can query without an index. The game does so only with the results of a season,
    /// which are short: for them there is no maximum.</summary>
    const int MaxUnindexedDocuments = 200;
    /// <summary>In bytes. Limited because live queries and cached SQL commands stay in memory.</summary>
    const int MaxQueryLength = 2000;

    public static object? Read(Caller caller, Fields request)
    {
        var path = DocumentPath.Parse(request.GetString("path"));
        var rule = AccessRules.Get(path.Collection);
        var document = caller.Store.Read(path);
        if (document.Exists && !rule.CanRead(caller, document)) throw new RequestRejectedException("This is for somebody else");
        return WireFormat.Write(rule.GetView(caller, document));
    }

    public static object? Find(Caller caller, Fields request) =>
        RestrictQuery(caller, SerializeQuery(request)) is { } query
            ? WireFormat.Write(AccessRules.Get(query.Collection).GetViews(caller, caller.Store.Find(query))) : new List<object?>();

    /// <summary>Returns the query in a client's request as JSON. Throws if it is too long.</summary>
    public static byte[] SerializeQuery(Fields request) =>
        FieldsJson.Serialize(request.GetFields("query") ?? []) is { Length: <= MaxQueryLength } serializedQuery
            ? serializedQuery : throw new RequestRejectedException("This question is too long");

    /// <summary>Returns the document with the fields that the caller may see.</summary>
    public static Document GetView(Caller caller, Document document) => AccessRules.Get(document.Path.Collection).GetView(caller, document);

    /// <summary>Restricts the query to documents that the caller may see. Null if the caller may not query any.</summary>
    public static Query? RestrictQuery(Caller caller, byte[] serializedQuery, bool isLive = false)
    {
        var query = WireFormat.ReadQuery(FieldsJson.Deserialize(serializedQuery));
        if (query.Conditions.Count + query.Orders.Count > MaxConditionsAndOrders)
            throw new RequestRejectedException("This asks for too much at once");
        if (AccessRules.Get(query.Collection).Restrict(caller, query) is not { } restricted) return null;
        restricted = restricted with
        {
            Conditions = restricted.Conditions.Distinct().ToList(),
            Limit = Math.Min(query.Limit ?? MaxQueryResults, MaxQueryResults),
        };
        return IsCheap(caller.Store, restricted, isLive) ? restricted
            : throw new RequestRejectedException("There is too much to look through for this");
    }

    /// <summary>Whether the query has an index or the collection is small. In a large collection, a live query also needs an equality condition, so
    /// that few changes affect it.</summary>
    public static bool IsCheap(Store store, Query query, bool isLive)
    {
        var isIndexed = Index.CanServe(query) || (query.Conditions.Count == 0 && query.Orders.Count == 0);
        var hasEquality = query.Conditions.Any(condition => condition.Comparison == Comparison.Equal);
        return (isIndexed && (hasEquality || !isLive)) || Collections.IsTopItems(query.Collection)
            || !store.HasMoreThan(query.Collection, MaxUnindexedDocuments);
    }

    public static object? Add(Caller caller, Fields request)
    {
        var collection = request.GetString("collection");
        var id = AccessRules.Get(collection).CreateId(caller.Store.NextTimestamp, request.GetFields("fields") ?? []);
        return Write(caller, caller.Store.Read(new(collection, id)), request);
    }

    /// <summary>Sets the given fields of a document. Returns null, without writing, if the request contains an outdated version.</summary>
    public static object? Merge(Caller caller, Fields request)
    {
        var path = DocumentPath.Parse(request.GetString("path"));
        // Reject internal collections first: the answer to an outdated version would reveal whether a document exists.
        AccessRules.Get(path.Collection);
        var current = caller.Store.Read(path);
        if (request.ContainsKey("version") && request.GetLong("version") != (current.Exists ? current.Version : 0)) return null;
        return Write(caller, current, request);
    }

    public static object? Delete(Caller caller, Fields request)
    {
        var path = DocumentPath.Parse(request.GetString("path"));
        var rule = AccessRules.Get(path.Collection);
        var document = caller.Store.Read(path);
        if (!document.Exists || !rule.CanRead(caller, document)) throw new RequestRejectedException("There is no such document");
        rule.CheckDelete(caller, document);
        caller.Store.Delete(path);
        return document.Id;
    }

    static Fields Write(Caller caller, Document current, Fields request)
    {
        var rule = AccessRules.Get(current.Path.Collection);
        var change = request.GetFields("fields") ?? throw new RequestRejectedException("There is nothing to write");
        var accepted = rule.AcceptWrite(caller, current, rule.GetView(caller, current).Fields.Merge(change, caller.Store.NextTimestamp));
        if (accepted != current.Fields) current = caller.Store.Write(current.Path, accepted, rule.GetMaxLength(caller.Settings));
        return WireFormat.Write(rule.GetView(caller, current));
    }
}
