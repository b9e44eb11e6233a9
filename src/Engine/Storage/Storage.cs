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
    /// <summary>Every key that was asked for since the start, with the fate that its declaration gives it.</summary>
    readonly Dictionary<string, Fate> declared = [];
    readonly SafeFile? file;
    Game game = Game.Current;
    Task writing = Task.CompletedTask;
    volatile bool isChanged, isFailing;
    bool isWriteDue, isClosed;

    public Storage(SafeFile? file = null)
    {
        this.file = file;
        values = file?.Read(StorageFormat.Parse) ?? [];
        game.Paused += OnPaused;
    }

    public static Storage I => Game.Current.Get(() => new Storage());

    /// <summary>The last write failed, as on a full disk. It is tried again by itself.</summary>
    public bool IsFailing => isFailing;

    /// <summary>Where all lies that was stored before this run and cannot be read; null while nothing is lost.</summary>
    public string? LostPath => file?.LostPath;

    /// <summary>It takes nothing more from this game.</summary>
    public bool IsClosed => isClosed;

    /// <summary>All that goes along with the player's account, as it is stored.</summary>
    public Dictionary<string, string> AccountValues =>
        values.Where(value => value.Value.Fate >= Fate.Account).ToDictionary(value => value.Key, value => value.Value.Text);

    /// <summary>Forgets the progress; what stays with the device is all that is left. What was read before is out of date: the game has to be
    /// built anew.</summary>
    public void WipeProgress()
    {
        foreach (var (key, value) in values)
        {
            if (value.Fate is null) value.IsWiped = true;
            else if (value.Fate != Fate.Device) values.Remove(key);
        }
        Changed();
    }

    /// <summary>Puts the values of an account in the place of all progress, in one write. After this, too, the game has to be built anew.</summary>
    /// <param name="isOther">False where it is the account that was played here before: then what it has not taken along stays.</param>
    public void TakeAccount(IReadOnlyDictionary<string, string> account, bool isOther = true)
    {
        var fates = account.Keys.ToDictionary(key => key, FateOf);
        if (isOther) WipeProgress();
        else foreach (var key in AccountValues.Keys) values.Remove(key);
        foreach (var (key, text) in account) values[key] = new(text, fates[key] is >= Fate.Account and var fate ? fate : Fate.Account);
        Changed();
    }

    /// <summary>Takes nothing more from this game, whose rooms still hold numbers of before, until the next one has taken its place.</summary>
    public void Close()
    {
        Save();
        isClosed = true;
    }

    /// <summary>Serves the game of this thread from now on, which was built in the place of the former one.</summary>
    public void GoOn()
    {
        game.Paused -= OnPaused;
        game = Game.Current;
        game.Paused += OnPaused;
        game.Register(this);
        isWriteDue = isClosed = false;
        if (isChanged) WriteAfter(WriteDelay);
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

    /// <summary>Null for a value that nobody has declared here yet.</summary>
    public Fate? FateOf(string key) => declared.TryGetValue(key, out var fate) ? fate : values.GetValueOrDefault(key)?.Fate;

    /// <summary>What is stored under any key, for those who test the game; null for nothing.</summary>
    public string? Peek(string key) => values.GetValueOrDefault(key)?.Text;

    /// <summary>Changes it as a text. What it means is its reader's affair, and so is a text that means nothing.</summary>
    public void Poke(string key, string text)
    {
        if (isClosed || key.Length == 0) return;
        values[key] = new(text, values.GetValueOrDefault(key)?.Fate);
        Changed();
    }

    /// <summary>The value as it is stored, whose fate is known from now on.</summary>
    internal StoredText? Find(string key, Fate fate)
    {
        if (!declared.TryAdd(key, fate) && declared[key] != fate) throw new InvalidOperationException($"\"{key}\" is declared with two fates");
        if (!values.TryGetValue(key, out var value) || value.Fate == fate) return value;
        value.Fate = fate;
        Changed();
        if (!value.IsWiped || fate == Fate.Device) return value;
        values.Remove(key);
        return null;
    }

    internal void Set(string key, object value, Type type, Fate fate, JsonSerializerContext? json)
    {
        if (isClosed) return;
        var former = Find(key, fate);
        var fresh = StoredText.Of(value, type, fate, json);
        if (former?.Text == fresh.Text) return;
        if (former is not null && former.Read(key, type, json) is null) KeepBeside(key, former);
        values[key] = fresh;
        Changed();
    }

    internal void Delete(string key)
    {
        if (!isClosed && values.Remove(key)) Changed();
    }

    /// <summary>What nobody understands today may be understood tomorrow.</summary>
    void KeepBeside(string key, StoredText value)
    {
        do key += "~";
        while (values.ContainsKey(key));
        values[key] = value;
    }

    void OnPaused(bool isAside)
    {
        if (isAside) Save();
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
            var lines = Snapshot();
            writing = DiskThread.Run(() => Write(lines));
        });
    }

    StorageLine[] Snapshot()
    {
        isChanged = false;
        return StorageFormat.Lines(values);
    }

    void Write(StorageLine[] lines)
    {
        try
        {
            file!.Write(StorageFormat.Compose(lines));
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
