using System.Text.Json.Serialization;

namespace Trillium.Engine;

/// <summary>A value that is saved, usually declared in a static field: <c>static readonly Stored&lt;int&gt; level = new("level", 0,
/// StorageScope.Account)</c>. It can be a number, a string, a bool or a date. Other types, preferably immutable records, are stored as JSON, with the
/// names of their properties: one that is renamed needs its old name in a <see cref="JsonPropertyNameAttribute"/>, or players lose its value. A
/// property added to a record later needs its default in the getter, <c>get => field ?? []</c>: initializers are ignored when old values are
/// read.</summary>
/// <param name="key">The key in the save file. Never change it: players would lose the value.</param>
/// <param name="json">The generated serializers that include the type. Null if it is not stored as JSON.</param>
/// <param name="follows">Key of the value that gives this one its meaning, such as the day of a daily count. If two devices have different values
/// under that key, both values are taken from the same device. Null for a value that is merged by itself.</param>
public sealed class Stored<T>(string key, T defaultValue, StorageScope scope, JsonSerializerContext? json = null, string? follows = null)
    where T : notnull
{
    readonly StorageRule rule = new(scope, follows);

    /// <summary>The default value if nothing valid is stored.</summary>
    public T Value
    {
        get => Storage.I.DeclareAndFind(key, rule)?.Read(key, typeof(T), json) is T value ? value : defaultValue;
        set => Storage.I.Set(key, value, typeof(T), rule, json);
    }

    public bool Exists => Storage.I.DeclareAndFind(key, rule) is not null;

    public void Delete() => Storage.I.Delete(key);
}
