namespace Trillium.Engine;

/// <summary>A value that outlives the run, declared once in a static field:
/// <c>static readonly Stored&lt;int&gt; level = new("level", 0, Fate.Account)</c>.
/// It can be a number, a text, a flag, a date, or any immutable record, which is kept as JSON; what a record gains later needs a default.
/// Values that change in the same step are kept or lost together.</summary>
public sealed class Stored<T>(string key, T otherwise, Fate fate) where T : notnull
{
    /// <summary>The default as long as nothing is stored, or nothing that makes sense.</summary>
    public T Value
    {
        get => Storage.I.Find(key, fate)?.Read(key, typeof(T)) is T value ? value : otherwise;
        set => Storage.I.Set(key, value, typeof(T), fate);
    }

    public bool Exists => Storage.I.Find(key, fate) is not null;

    public void Delete() => Storage.I.Delete(key);
}
