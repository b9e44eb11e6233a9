namespace Trillium.Cloud;

/// <summary>Converts documents, queries and users to the fields of a message and back.</summary>
public static class WireFormat
{
    public static Fields Write(Document document) => new()
    {
        ["path"] = document.Path.ToString(),
        ["fields"] = document.Exists ? document.Fields : null,
        ["version"] = document.Version,
    };

    public static bool TryGetDocumentPath(object? value, out string path)
    {
        path = value is Fields fields && fields.ContainsKey("version") ? fields.GetString("path") : "";
        return path.Length > 0;
    }

    public static Document ReadDocument(Fields fields) =>
        new(DocumentPath.Parse(fields.GetString("path")), fields.GetFields("fields"), fields.GetLong("version"));

    public static List<object?> Write(IEnumerable<Document> documents) => documents.Select(document => (object?)Write(document)).ToList();

    public static List<Document> ReadDocuments(IReadOnlyList<object?> list) => list.OfType<Fields>().Select(ReadDocument).ToList();

    public static Fields Write(Query query)
    {
        var fields = new Fields
        {
            ["collection"] = query.Collection,
            ["conditions"] = query.Conditions.Select(condition =>
                (object?)new Fields { ["field"] = condition.Field, ["is"] = (long)condition.Comparison, ["value"] = condition.Value }).ToList(),
            ["orders"] = query.Orders.Select(order => (object?)new Fields { ["field"] = order.Field, ["down"] = order.IsDescending }).ToList(),
        };
        if (query.Limit is { } limit) fields["limit"] = (long)limit;
        if (query.After is { } after)
        {
            // The server needs only the values by which the query is ordered.
            var sortValues = new Fields();
            foreach (var order in query.EffectiveOrders) sortValues[order.Field] = after.Fields.Find(order.Field);
            fields["after"] = Write(new Document(after.Path, sortValues));
        }
        return fields;
    }

    public static Query ReadQuery(Fields fields) => new(fields.GetString("collection"))
    {
        Conditions = fields.GetList("conditions").OfType<Fields>()
            .Select(condition =>
                new Condition(condition.GetString("field"), (Comparison)condition.GetLong("is"), condition.GetValueOrDefault("value")))
            .ToList(),
        Orders = fields.GetList("orders").OfType<Fields>().Select(order => new Order(order.GetString("field"), order.GetBool("down"))).ToList(),
        Limit = fields.ContainsKey("limit") ? (int)Math.Clamp(fields.GetLong("limit"), 0, int.MaxValue) : null,
        After = fields.GetFields("after") is { } after ? ReadDocument(after) : null,
    };

    public static Fields Write(CloudUser user) => new()
    {
        ["id"] = user.Id,
        ["displayName"] = user.DisplayName,
        ["email"] = user.Email,
        ["providers"] = user.Providers.Select(provider => (object?)Write(provider)).ToList(),
    };

    public static CloudUser ReadUser(Fields fields) => new(
        fields.GetString("id"), fields.GetString("displayName"), fields.GetString("email"),
        fields.GetList("providers").OfType<Fields>().Select(ReadProvider).ToList());

    public static Fields Write(LinkedProvider provider) => new()
    {
        ["providerId"] = provider.ProviderId,
        ["userId"] = provider.UserId,
        ["displayName"] = provider.DisplayName,
        ["email"] = provider.Email,
    };

    static LinkedProvider ReadProvider(Fields fields) =>
        new(fields.GetString("providerId"), fields.GetString("userId"), fields.GetString("displayName"), fields.GetString("email"));
}
