namespace Trillium.Cloud;

/// <summary>Values by name, as documents and calls carry them: texts, flags, whole numbers (long), other numbers (double), stamps, markers,
/// lists (<see cref="List{T}"/> of object), further fields, or nothing. Asked for another kind than it holds, it answers the default.</summary>
public sealed class Fields : Dictionary<string, object?>
{
    public Fields() : base(StringComparer.Ordinal) { }

    public string Text(string name, string otherwise = "") => Find(name) as string ?? otherwise;
    public bool Flag(string name) => Find(name) is true;
    public long Whole(string name, long otherwise = 0) => Find(name) switch
    {
        long whole => whole,
        int whole => whole,
        double number when Math.Abs(number) < 1L << 53 => (long)number,
        _ => otherwise,
    };
    public double Number(string name, double otherwise = 0) => Find(name) switch
    {
        double number => number,
        long whole => whole,
        int whole => whole,
        _ => otherwise,
    };
    public Stamp? Stamp(string name) => Find(name) as Stamp?;
    public IReadOnlyList<object?> List(string name) => Find(name) as List<object?> ?? [];
    public Fields? Map(string name) => Find(name) as Fields;

    /// <summary>The value behind a name, or behind a path through nested fields, with dots between the names.</summary>
    public object? Find(string path)
    {
        if (TryGetValue(path, out var value)) return value;
        var dot = path.IndexOf('.');
        return dot < 0 ? null : Map(path[..dot])?.Find(path[(dot + 1)..]);
    }

    /// <summary>A copy that shares nothing that could change.</summary>
    public Fields Copy()
    {
        var copy = new Fields();
        foreach (var (name, value) in this) copy[name] = Copy(value);
        return copy;
    }

    /// <summary>A copy with the change in it: nested fields are merged, lists replaced, and what is marked to be deleted goes.</summary>
    /// <param name="now">Stands where the change marks the moment of writing; without it the marks stay.</param>
    public Fields Merge(Fields change, Stamp? now = null)
    {
        var merged = Copy();
        foreach (var (name, value) in change)
        {
            if (value is Marker.Delete) merged.Remove(name);
            else merged[name] = value is Fields fields ? (merged.Map(name) ?? []).Merge(fields, now) : Fill(value, now);
        }
        return merged;
    }

    static object? Fill(object? value, Stamp? now) => value switch
    {
        Marker.Now when now is { } stamp => stamp,
        Fields fields => new Fields().Merge(fields, now),
        List<object?> list => list.Where(item => item is not Marker.Delete).Select(item => Fill(item, now)).ToList(),
        _ => value,
    };

    static object? Copy(object? value) => value switch
    {
        Fields fields => fields.Copy(),
        List<object?> list => list.ConvertAll(Copy),
        _ => value,
    };
}
