namespace Trillium.Cloud;

/// <summary>Who asks for something, and what stands in the store at that moment.</summary>
sealed class Caller(Store store, CloudSettings settings, string id)
{
    /// <summary>Before players enter another account of theirs, they choose between its garden and the one that they have.</summary>
    static readonly TimeSpan look = TimeSpan.FromMinutes(10);

    public Store Store => store;
    public CloudSettings Settings => settings;

    /// <summary>Empty while nobody has signed in.</summary>
    public string Id => id;

    /// <summary>The public half of the key that this device has proved to own; empty for neighbours.</summary>
    public string DeviceKey { get; init; } = "";

    /// <summary>Where on the network this device is; empty within the cloud's own process.</summary>
    public string Address { get; init; } = "";

    /// <summary>What proves a key when it is signed with it.</summary>
    public string Challenge { get; init; } = "";

    /// <summary>Where it is noted what they did lately, as far as limits ask for it.</summary>
    public DocumentPath Memory => new(Collections.Memory, id);

    /// <summary>The same of their device, whatever account it is in.</summary>
    public DocumentPath DeviceMemory => DeviceKey.Length > 0 ? new(Collections.Memory, Cloud.DeviceKey.NameOf(DeviceKey)) : Memory;

    public Fields User => store.Read(new(Collections.User, id)).Fields;

    /// <summary>Whose garden they may see beside their own; empty for nobody's. A question for many players asks it only once.</summary>
    public string OpenGarden => field ??= store.Read(Memory).Fields.Map("looks") is { } looks
        && looks.Stamp("until") is { } end && end.Date > store.Date ? looks.Text("at") : "";

    /// <summary>They have shown a way into this account.</summary>
    public void OpenGardenOf(string account) => store.Merge(Memory, new()
    {
        ["looks"] = new Fields { ["at"] = account, ["until"] = Stamp.Of(store.Date + look) },
    });

    /// <summary>Empty without one.</summary>
    public string Guild => User.Text("guild");

    public bool IsAdmin => Guild is { Length: > 0 } guild && Members.HeadOf(store.Read(new(Collections.Guild, guild)).Fields) == id;
}
