namespace Trillium.Cloud;

/// <summary>Who asks for something, and what stands in the store at that moment.</summary>
sealed class Caller(Store store, CloudSettings settings, string id, Session? session = null)
{
    public Store Store => store;
    public CloudSettings Settings => settings;

    /// <summary>Empty while nobody has signed in.</summary>
    public string Id => id;

    /// <summary>The public half of the key that this device has proved to own; empty for neighbours.</summary>
    public string DeviceKey => session?.DeviceKey ?? "";

    /// <summary>What proves a key when it is signed with it.</summary>
    public string Challenge => session?.Challenge ?? "";

    public Fields User => store.Read(new(Collections.User, id)).Fields;

    /// <summary>Empty without one.</summary>
    public string Guild => User.Text("guild");

    public bool IsAdmin =>
        Guild is { Length: > 0 } guild && Guilds.MemberOf(store.Read(new(Collections.Guild, guild)).Fields, id)?.Text("role") == Guilds.Admin;
}
