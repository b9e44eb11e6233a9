namespace Trillium.Cloud;

/// <summary>Documents, queries and users as fields of a message.</summary>
public static class Wire
{
    public static Fields Write(Document document) => new()
    {
        ["path"] = document.Path.ToString(),
        ["fields"] = document.Exists ? document.Fields : null,
        ["version"] = document.Version,
    };

    public static bool IsDocument(object? value, out string path)
    {
        path = value is Fields fields && fields.ContainsKey("version") ? fields.Text("path") : "";
        return path.Length > 0;
    }

    public static Document ReadDocument(Fields fields) => new(DocumentPath.Read(fields.Text("path")), fields.Map("fields"), fields.Whole("version"));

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
            // Of the last document only its place matters.
            var place = new Fields();
            foreach (var order in query.Sorting) place[order.Field] = after.Fields.Find(order.Field);
            fields["after"] = Write(new Document(after.Path, place));
        }
        return fields;
    }

    public static Query ReadQuery(Fields fields) => new(fields.Text("collection"))
    {
        Conditions = fields.List("conditions").OfType<Fields>()
            .Select(condition => new Condition(condition.Text("field"), (Comparison)condition.Whole("is"), condition.GetValueOrDefault("value")))
            .ToList(),
        Orders = fields.List("orders").OfType<Fields>().Select(order => new Order(order.Text("field"), order.Flag("down"))).ToList(),
        Limit = fields.ContainsKey("limit") ? (int)Math.Clamp(fields.Whole("limit"), 0, int.MaxValue) : null,
        After = fields.Map("after") is { } after ? ReadDocument(after) : null,
    };

    public static Fields Write(CloudUser user) => new()
    {
        ["id"] = user.Id,
        ["displayName"] = user.DisplayName,
        ["email"] = user.Email,
        ["providers"] = user.Providers.Select(provider => (object?)Write(provider)).ToList(),
    };

    public static CloudUser ReadUser(Fields fields) => new(
        fields.Text("id"), fields.Text("displayName"), fields.Text("email"), fields.List("providers").OfType<Fields>().Select(ReadProvider).ToList());

    public static Fields Write(LinkedProvider provider) => new()
    {
        ["providerId"] = provider.ProviderId,
        ["userId"] = provider.UserId,
        ["displayName"] = provider.DisplayName,
        ["email"] = provider.Email,
    };

    static LinkedProvider ReadProvider(Fields fields) =>
        new(fields.Text("providerId"), fields.Text("userId"), fields.Text("displayName"), fields.Text("email"));
}
