using System.Text.Json.Serialization;

namespace Trillium.Engine;

/// <summary>A value that outlives the run, declared once in a static field:
/// <c>static readonly Stored&lt;int&gt; level = new("level", 0, Fate.Account)</c>.
/// It can be a number, a text, a flag, a date, or any immutable record, which is kept as JSON. What a record gains later
/// needs a default that its getter knows, <c>get => field ?? []</c>, for initial values are passed over when it is read.
/// Values that change in the same step are kept or lost together.</summary>
/// <param name="key">Its name in the file.</param>
/// <param name="otherwise">Its default.</param>
/// <param name="fate">What becomes of it when the progress is wiped.</param>
/// <param name="json">Where a record is listed among those that can be written as JSON.</param>
public sealed class Stored<T>(string key, T otherwise, Fate fate, JsonSerializerContext? json = null) where T : notnull
{
    /// <summary>The default as long as nothing is stored, or nothing that makes sense.</summary>
    public T Value
    {
        get => Storage.I.Find(key, fate)?.Read(key, typeof(T), json) is T value ? value : otherwise;
        set => Storage.I.Set(key, value, typeof(T), fate, json);
    }

    public bool Exists => Storage.I.Find(key, fate) is not null;

    public void Delete() => Storage.I.Delete(key);
}
