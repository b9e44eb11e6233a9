namespace Trillium.Cloud;

/// <summary>A query in the database's own language. Names of fields are part of the text, so they are checked; values never are.</summary>
sealed class QueryText
{
    readonly Database database;
    readonly List<object> values = [];

    public QueryText(Database database, Query query)
    {
        this.database = database;
        var orders = query.Sorting;
        var collection = Text(query.Collection);
        var terms = new List<string> { $"collection = {Collection(collection)}" };
        // Elsewhere the paths lie side by side: "0" comes right behind "/". An index knows no paths, and would have to look each one up.
        if (!Index.Serves(query)) terms.AddRange([$"path > {Parameter(collection + "/")}", $"path < {Parameter(collection + "0")}"]);
        // Whoever asks for a field's value leaves out what is deleted, and the index knows it without a look at the document.
        if (query.Conditions.Count == 0 && orders.Count == 0) terms.Add("data is not null");
        terms.AddRange(query.Conditions.Select(Term));
        terms.AddRange(orders.Select(order => $"{Field(order.Field)} is not null"));
        if (query.After is { } after) terms.Add(Behind(after, orders, 0));
        Source = $"from documents where {string.Join(" and ", terms)}";
        Order = "order by " + string.Concat(orders.Select(order => $"{Field(order.Field)}{(order.IsDescending ? " desc" : "")}, ")) + "path";
        if (query.Limit is { } limit) Order += $" limit {Math.Max(0, limit)}";
    }

    public string Source { get; }
    public string Order { get; }
    public IReadOnlyList<object> Values => values;

    string Field(string path) => Query.IsName(path) ? database.Field(path) : throw new Refusal($"There is no field of this name");

    /// <summary>Written out, since an index of one collection is only taken when the text names it.</summary>
    string Collection(string name) => Ids.IsId(name) ? $"'{name}'" : Parameter(name);

    string Parameter(object value)
    {
        values.Add(value);
        return $"@p{values.Count - 1}";
    }

    string Value(object value) => database.Value(value switch
    {
        string text => Text(text),
        bool or long or int or double or Stamp => value,
        _ => throw new Refusal("Nothing can be compared with this"),
    }, Parameter);

    /// <summary>Not every database knows the letter that is none.</summary>
    static string Text(string text) => text.Contains('\0') ? throw new Refusal("This is no text") : text;

    string Term(Condition condition)
    {
        var field = Field(condition.Field);
        if (condition.Value is null) return condition.Comparison == Comparison.NotEqual ? $"{field} is not null" : "1 = 0";
        var value = Value(condition.Value);
        // What says nothing new is left out: a database may expect fewer answers for it, and take a longer way to them.
        var isEqual = database.KnowsKinds ? $"{field} = {value}" : $"{field} = {value} and {database.IsLike(condition.Field, condition.Value)}";
        return condition.Comparison switch
        {
            Comparison.Equal => isEqual,
            Comparison.NotEqual => $"{field} is not null and not ({isEqual})",
            _ => $"{field} {Sign(condition.Comparison)} {value} and {database.IsLike(condition.Field, condition.Value)}",
        };
    }

    static string Sign(Comparison comparison) => comparison switch
    {
        Comparison.Greater => ">",
        Comparison.GreaterOrEqual => ">=",
        Comparison.Less => "<",
        _ => "<=",
    };

    /// <summary>Later in the first order, or equal there and later in the rest; last of all by the path.</summary>
    string Behind(Document after, IReadOnlyList<Order> orders, int from)
    {
        if (from == orders.Count) return $"path > {Parameter(after.Path.ToString())}";
        var order = orders[from];
        var field = Field(order.Field);
        var value = Value(after.Fields.Find(order.Field) ?? throw new Refusal("The last document lacks the field of the order"));
        var later = order.IsDescending ? "<" : ">";
        // The first of the two terms says nothing new, but an index can begin with it.
        return $"({field} {later}= {value} and ({field} {later} {value} or {Behind(after, orders, from + 1)}))";
    }
}
