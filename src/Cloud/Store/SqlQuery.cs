namespace Trillium.Cloud;

/// <summary>Builds the SQL of a query. Field names become part of the SQL text, so they are validated; values become parameters.</summary>
sealed class SqlQuery
{
    readonly Database database;
    readonly List<object> values = [];

    public SqlQuery(Database database, Query query)
    {
        this.database = database;
        var orders = query.EffectiveOrders;
        var collection = Validate(query.Collection);
        var conditions = new List<string> { $"collection = {CollectionSql(collection)}" };
        // Without an index, read only the paths of this collection: "0" is the character after "/". Indexes contain no paths, so this condition would
        // slow them down.
        if (!Index.CanServe(query)) conditions.AddRange([$"path > {AddParameter(collection + "/")}", $"path < {AddParameter(collection + "0")}"]);
        // Exclude deleted documents, which have no data. Conditions and orders on fields do so already.
        if (query.Conditions.Count == 0 && orders.Count == 0) conditions.Add("data is not null");
        conditions.AddRange(query.Conditions.Select(ConditionSql));
        conditions.AddRange(orders.Select(order => $"{FieldSql(order.Field)} is not null"));
        if (query.After is { } after) conditions.Add(AfterSql(after, orders, 0));
        FromAndWhere = $"from documents where {string.Join(" and ", conditions)}";
        OrderAndLimit = "order by "
            + string.Concat(orders.Select(order => $"{FieldSql(order.Field)}{(order.IsDescending ? " desc" : "")}, ")) + "path";
        if (query.Limit is { } limit) OrderAndLimit += $" limit {Math.Max(0, limit)}";
    }

    public string FromAndWhere { get; }
    public string OrderAndLimit { get; }
    public IReadOnlyList<object> Values => values;

    string FieldSql(string path) => Query.IsFieldPath(path) ? database.FieldSql(path)
        : throw new RequestRejectedException($"There is no field of this name");

    /// <summary>The database uses the index of a collection only if the SQL text contains the collection's name.</summary>
    string CollectionSql(string name) => Ids.IsValid(name) ? $"'{name}'" : AddParameter(name);

    string AddParameter(object value)
    {
        values.Add(value);
        return $"@p{values.Count - 1}";
    }

    string ValueSql(object value) => database.ValueSql(value switch
    {
        string text => Validate(text),
        bool or long or int or double or Timestamp => value,
        _ => throw new RequestRejectedException("Nothing can be compared with this"),
    }, AddParameter);

    /// <summary>Rejects text with the NUL character, which some databases cannot store.</summary>
    static string Validate(string text) => text.Contains('\0') ? throw new RequestRejectedException("This is no text") : text;

    string ConditionSql(Condition condition)
    {
        var field = FieldSql(condition.Field);
        if (condition.Value is null) return condition.Comparison == Comparison.NotEqual ? $"{field} is not null" : "1 = 0";
        var value = ValueSql(condition.Value);
        // Compare the type only if necessary: with this condition the database expects fewer results, and could choose a slower plan.
        var equality = database.EqualityDistinguishesTypes ? $"{field} = {value}"
            : $"{field} = {value} and {database.SameTypeSql(condition.Field, condition.Value)}";
        return condition.Comparison switch
        {
            Comparison.Equal => equality,
            Comparison.NotEqual => $"{field} is not null and not ({equality})",
            _ => $"{field} {OperatorSql(condition.Comparison)} {value} and {database.SameTypeSql(condition.Field, condition.Value)}",
        };
    }

    static string OperatorSql(Comparison comparison) => comparison switch
    {
        Comparison.Greater => ">",
        Comparison.GreaterOrEqual => ">=",
        Comparison.Less => "<",
        _ => "<=",
    };

    /// <summary>Returns the condition for all documents after this one in the sort order.</summary>
    string AfterSql(Document after, IReadOnlyList<Order> orders, int orderIndex)
    {
        if (orderIndex == orders.Count) return $"path > {AddParameter(after.Path.ToString())}";
        var order = orders[orderIndex];
        var field = FieldSql(order.Field);
        var value = ValueSql(after.Fields.Find(order.Field) ?? throw new RequestRejectedException("The last document lacks the field of the order"));
        var sqlOperator = order.IsDescending ? "<" : ">";
        // The first comparison lets the database start at the right place in an index.
        return $"({field} {sqlOperator}= {value} and ({field} {sqlOperator} {value} or {AfterSql(after, orders, orderIndex + 1)}))";
    }
}
