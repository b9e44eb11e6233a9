using System.Text.Json.Serialization;

namespace Trillium.Engine;

/// <summary>All stored values of a player; each is declared where it belongs, as a <see cref="Stored{T}"/>. They are kept in memory and
/// written a moment after a change, on pause and on exit: always all of them, so that what changes in one step is kept or lost together.
/// Without a file they last as long as the game.</summary>
public sealed class Storage
{
    /// <summary>So short that nobody does two things in it.</summary>
    const float WriteDelay = 0.1f;
    const float RetryDelay = 2;

    readonly Dictionary<string, StoredText> values;
    readonly SafeFile? file;
    readonly Game game = Game.Current;
    Task writing = Task.CompletedTask;
    volatile bool isChanged, isFailing;
    bool isWriteDue;

    public Storage(SafeFile? file = null)
    {
        this.file = file;
        values = file?.Read(StorageFormat.Parse) ?? [];
        game.Paused += isAside =>
        {
            if (isAside) Save();
        };
    }

    public static Storage I => Game.Current.Get(() => new Storage());

    /// <summary>The last write failed, as on a full disk. It is tried again by itself.</summary>
    public bool IsFailing => isFailing;

    /// <summary>Forgets the progress; what stays with the device is all that is left.</summary>
    public void WipeProgress()
    {
        foreach (var (key, value) in values)
        {
            if (value.Fate is null) value.IsWiped = true;
            else if (value.Fate != Fate.Device) values.Remove(key);
        }
        Changed();
    }

    /// <summary>Lets a write that is under way come to its end and begins none: what a game leaves behind that dies.</summary>
    public void Finish() => writing.Wait();

    /// <summary>Writes to disk now, if anything changed. Answers whether all is safe there.</summary>
    public bool Save()
    {
        writing.Wait();
        if (isChanged && file is not null) Write(Snapshot());
        return !isFailing;
    }

    /// <summary>The value as it is stored, whose fate is known from now on.</summary>
    internal StoredText? Find(string key, Fate fate)
    {
        if (!values.TryGetValue(key, out var value) || value.Fate == fate) return value;
        value.Fate = fate;
        Changed();
        if (!value.IsWiped || fate == Fate.Device) return value;
        values.Remove(key);
        return null;
    }

    internal void Set(string key, object value, Type type, Fate fate, JsonSerializerContext? json)
    {
        var former = Find(key, fate);
        var fresh = StoredText.Of(value, type, fate, json);
        if (former?.Text == fresh.Text) return;
        if (former is not null && former.Read(key, type, json) is null) KeepBeside(key, former);
        values[key] = fresh;
        Changed();
    }

    internal void Delete(string key)
    {
        if (values.Remove(key)) Changed();
    }

    /// <summary>What nobody understands today may be understood tomorrow.</summary>
    void KeepBeside(string key, StoredText value)
    {
        do key += "~";
        while (values.ContainsKey(key));
        values[key] = value;
    }

    void Changed()
    {
        isChanged = true;
        WriteAfter(WriteDelay);
    }

    void WriteAfter(float seconds)
    {
        if (isWriteDue || file is null) return;
        isWriteDue = true;
        game.Scope.AfterReal(seconds, () =>
        {
            isWriteDue = false;
            if (!isChanged) return;
            // The disk may take its time; the frame does not wait for it, nor does the disk wait until all pictures and music are made.
            var content = Snapshot();
            writing = writing.ContinueWith(_ => Write(content), default, TaskContinuationOptions.LongRunning, TaskScheduler.Default);
        });
    }

    byte[] Snapshot()
    {
        isChanged = false;
        return StorageFormat.Compose(values);
    }

    void Write(byte[] content)
    {
        try
        {
            file!.Write(content);
            isFailing = false;
        }
        catch (Exception error)
        {
            if (!isFailing) Log.Error($"Progress cannot be written: {error.Message}");
            (isChanged, isFailing) = (true, true);
            game.Post(() => WriteAfter(RetryDelay));
        }
    }
}
