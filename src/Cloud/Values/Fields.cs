namespace Trillium.Cloud;

/// <summary>The fields of a document or message. A value is a string, boolean, number (int, long or double), timestamp, marker, list
/// (<see cref="List{T}"/> of object), nested fields or null. If a value is missing or has another type, its getter returns the default.</summary>
public sealed class Fields : Dictionary<string, object?>
{
    public Fields() : base(StringComparer.Ordinal) { }

    public string GetString(string name, string defaultValue = "") => Find(name) as string ?? defaultValue;
    public bool GetBool(string name) => Find(name) is true;
    public long GetLong(string name, long defaultValue = 0) => Find(name) switch
    {
        long integer => integer,
        int integer => integer,
        double number when Math.Abs(number) < 1L << 53 => (long)number,
        _ => defaultValue,
    };
    public double GetDouble(string name, double defaultValue = 0) => Find(name) switch
    {
        double number => number,
        long integer => integer,
        int integer => integer,
        _ => defaultValue,
    };
    public Timestamp? GetTimestamp(string name) => Find(name) as Timestamp?;
    public IReadOnlyList<object?> GetList(string name) => Find(name) as List<object?> ?? [];
    public Fields? GetFields(string name) => Find(name) as Fields;

    /// <summary>Returns the value of a field. The path may lead through nested fields, with dots between the names.</summary>
    public object? Find(string path)
    {
        if (TryGetValue(path, out var value)) return value;
        var dot = path.IndexOf('.');
        return dot < 0 ? null : GetFields(path[..dot])?.Find(path[(dot + 1)..]);
    }

    /// <summary>Returns a deep copy.</summary>
    public Fields Copy()
    {
        var copy = new Fields();
        foreach (var (name, value) in this) copy[name] = Copy(value);
        return copy;
    }

    /// <summary>Returns a copy with the changes. Merges nested fields, replaces lists, and removes what is marked for deletion.</summary>
    /// <param name="now">Replaces markers for the current time. If null, the markers stay.</param>
    public Fields Merge(Fields change, Timestamp? now = null)
    {
        var merged = Copy();
        foreach (var (name, value) in change)
        {
            if (value is Marker.Delete) merged.Remove(name);
            else merged[name] = value is Fields fields ? (merged.GetFields(name) ?? []).Merge(fields, now) : ResolveMarkers(value, now);
        }
        return merged;
    }

    static object? ResolveMarkers(object? value, Timestamp? now) => value switch
    {
        Marker.Now when now is { } time => time,
        Fields fields => new Fields().Merge(fields, now),
        List<object?> list => list.Where(item => item is not Marker.Delete).Select(item => ResolveMarkers(item, now)).ToList(),
        _ => value,
    };

    static object? Copy(object? value) => value switch
    {
        Fields fields => fields.Copy(),
        List<object?> list => list.ConvertAll(Copy),
        _ => value,
    };
}
