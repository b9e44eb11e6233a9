using System.Text.Json.Serialization;

namespace Trillium.Engine;

/// <summary>The values in a player's save file, accessed through <see cref="Stored{T}"/>. Shortly after a change, all values are written
/// together.</summary>
public sealed class Storage
{
    /// <summary>Seconds between a change and the write. Short, so that a crash loses little.</summary>
    const float WriteDelay = 0.1f;
    const float RetryDelay = 2;

    readonly Dictionary<string, StoredText> values;
    /// <summary>The declared rules of all keys used since the start.</summary>
    readonly Dictionary<string, StorageRule> declaredRules = [];
    readonly SafeFile? file;
    Game game = Game.Current;
    Task writeTask = Task.CompletedTask;
    volatile bool isChanged, isFailing;
    bool isWriteScheduled, isClosed;

    public Storage(SafeFile? file = null)
    {
        this.file = file;
        values = file?.Read(StorageFormat.Parse) ?? [];
        game.Paused += OnPaused;
    }

    public static Storage I => Game.Current.Get(() => new Storage());

    /// <summary>Whether the last write failed. It is retried automatically.</summary>
    public bool IsFailing => isFailing;

    /// <summary>Where the first write moves a damaged save file whose backup could not be read either. Null if nothing was lost.</summary>
    public string? LostDataPath => file?.LostDataPath;

    /// <summary>Whether changes of single values are ignored, see <see cref="Close"/>.</summary>
    public bool IsClosed => isClosed;

    /// <summary>The values that belong to the account, as stored texts by key.</summary>
    public Dictionary<string, string> AccountValues =>
        values.Where(pair => pair.Value.Rule?.Scope >= StorageScope.Account).ToDictionary(pair => pair.Key, pair => pair.Value.Text);

    /// <summary>Deletes the values of the progress and of the account. Restart the game afterwards: it still uses the old values.</summary>
    public void WipeProgress()
    {
        foreach (var (key, value) in values)
        {
            if (value.Rule is null) value.IsWiped = true;
            else if (value.Rule.Value.Scope != StorageScope.Device) values.Remove(key);
        }
        OnChanged();
    }

    /// <summary>Replaces the values of the account in one write. For another account, also deletes the rest of the progress. Restart the game
    /// afterwards.</summary>
    public void LoadAccount(IReadOnlyDictionary<string, string> newValues, bool isOtherAccount = true)
    {
        var rules = newValues.Keys.ToDictionary(key => key, GetRule);
        if (isOtherAccount) WipeProgress();
        else foreach (var key in AccountValues.Keys) values.Remove(key);
        foreach (var (key, text) in newValues)
            values[key] = new(text, rules[key] is { Scope: >= StorageScope.Account } rule ? rule : new(StorageScope.Account));
        OnChanged();
    }

    /// <summary>Saves, then ignores changes of single values until the game has been restarted, because its nodes still hold old values.</summary>
    public void Close()
    {
        Save();
        isClosed = true;
    }

    /// <summary>Accepts changes again. Call <see cref="Close"/> in the same frame, before a node can write an old value.</summary>
    public void Reopen() => isClosed = false;

    /// <summary>Attaches the storage to the restarted game and accepts changes again.</summary>
    public void AttachToCurrentGame()
    {
        game.Paused -= OnPaused;
        game = Game.Current;
        game.Paused += OnPaused;
        game.Register(this);
        isWriteScheduled = isClosed = false;
        // Objects that the previous game has read may contain some of its services.
        foreach (var value in values.Values) value.ForgetValue();
        if (isChanged) ScheduleWrite(WriteDelay);
    }

    /// <summary>Waits for a write in progress, but does not start one. For tests and tools.</summary>
    public void WaitForWrite() => writeTask.Wait();

    /// <summary>Writes changes to disk now. Returns false if that failed.</summary>
    public bool Save()
    {
        writeTask.Wait();
        if (isChanged && file is not null) Write(TakeSnapshot());
        return !isFailing;
    }

    /// <summary>Returns the rule of a key, or null if it is unknown. The file contains the rules of earlier runs, because this run may not have used
    /// the value yet.</summary>
    public StorageRule? GetRule(string key) => declaredRules.TryGetValue(key, out var rule) ? rule : values.GetValueOrDefault(key)?.Rule;

    /// <summary>Returns the stored text of any key, or null. For testing tools.</summary>
    public string? GetText(string key) => values.GetValueOrDefault(key)?.Text;

    /// <summary>Sets the stored text of any key. For testing tools.</summary>
    public void SetText(string key, string text)
    {
        if (isClosed || key.Length == 0) return;
        values[key] = new(text, values.GetValueOrDefault(key)?.Rule);
        OnChanged();
    }

    /// <summary>Returns the stored value, or null. Also declares the rule of the key, which an old file may not contain.</summary>
    internal StoredText? DeclareAndFind(string key, StorageRule rule)
    {
        if (!declaredRules.TryAdd(key, rule) && declaredRules[key] != rule)
            throw new InvalidOperationException($"\"{key}\" is declared with two scopes, or follows two values");
        if (!values.TryGetValue(key, out var value) || value.Rule == rule) return value;
        value.Rule = rule;
        OnChanged();
        if (!value.IsWiped || rule.Scope == StorageScope.Device) return value;
        values.Remove(key);
        return null;
    }

    internal void Set(string key, object value, Type type, StorageRule rule, JsonSerializerContext? json)
    {
        if (isClosed) return;
        var previous = DeclareAndFind(key, rule);
        var next = StoredText.Create(value, type, rule, json);
        if (previous?.Text == next.Text) return;
        if (previous is not null && previous.Read(key, type, json) is null) KeepInvalidValue(key, previous);
        values[key] = next;
        OnChanged();
    }

    internal void Delete(string key)
    {
        if (!isClosed && values.Remove(key)) OnChanged();
    }

    /// <summary>Keeps an invalid value under another key, so that it is not lost.</summary>
    void KeepInvalidValue(string key, StoredText value)
    {
        do key += "~";
        while (values.ContainsKey(key));
        values[key] = value;
    }

    void OnPaused(bool isPaused)
    {
        if (isPaused) Save();
    }

    void OnChanged()
    {
        isChanged = true;
        ScheduleWrite(WriteDelay);
    }

    void ScheduleWrite(float seconds)
    {
        if (isWriteScheduled || file is null) return;
        isWriteScheduled = true;
        game.Scope.AfterReal(seconds, () =>
        {
            isWriteScheduled = false;
            if (!isChanged) return;
            var lines = TakeSnapshot();
            writeTask = DiskThread.Run(() => Write(lines));
        });
    }

    StorageLine[] TakeSnapshot()
    {
        isChanged = false;
        return StorageFormat.CreateLines(values);
    }

    void Write(StorageLine[] lines)
    {
        try
        {
            file!.Write(StorageFormat.Serialize(lines));
            isFailing = false;
        }
        catch (Exception error)
        {
            if (!isFailing) Log.Error($"Progress cannot be written: {error.Message}");
            (isChanged, isFailing) = (true, true);
            game.Post(() => ScheduleWrite(RetryDelay));
        }
    }
}
