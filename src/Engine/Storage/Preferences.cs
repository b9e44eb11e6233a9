namespace Trillium.Engine;

/// <summary>Stored values by key, without a declaration.</summary>
public sealed class Preferences
{
    public static Preferences I => Game.Current.Get(() => new Preferences());

    public int Get(string key, int otherwise) => Read(key, otherwise);
    public float Get(string key, float otherwise) => Read(key, otherwise);
    public string Get(string key, string otherwise) => Read(key, otherwise);

    public void Set(string key, int value) => Storage.I.Set(key, value, null);
    public void Set(string key, float value) => Storage.I.Set(key, value, null);
    public void Set(string key, string value) => Storage.I.Set(key, value, null);

    /// <summary>Adds one to a counter and answers how far it is now.</summary>
    public int Count(string key)
    {
        var count = Get(key, 0) + 1;
        Set(key, count);
        return count;
    }

    public bool Has(string key) => Storage.I.Find(key, null) is not null;
    public void Delete(string key) => Storage.I.Delete(key);

    static T Read<T>(string key, T otherwise) where T : notnull =>
        Storage.I.Find(key, null) is { } entry && entry.TryRead(key, out T value) ? value : otherwise;
}
