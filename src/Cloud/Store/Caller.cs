namespace Trillium.Cloud;

/// <summary>The user and the device behind a request, with access to the store.</summary>
sealed class Caller(Store store, CloudSettings settings, string id)
{
    /// <summary>Time in which players may read the garden of another account of theirs, before they choose between it and their own.</summary>
    static readonly TimeSpan gardenAccessTime = TimeSpan.FromMinutes(10);

    public Store Store => store;
    public CloudSettings Settings => settings;

    /// <summary>Empty if not signed in.</summary>
    public string Id => id;

    /// <summary>The public key that the device has proved to own; empty for simulated neighbours.</summary>
    public string DeviceKey { get; init; } = "";

    /// <summary>The client's network address; empty within this process.</summary>
    public string Address { get; init; } = "";

    /// <summary>Signed by the client to prove its keys.</summary>
    public string Challenge { get; init; } = "";

    /// <summary>The document that records the user's recent actions, as far as limits need them.</summary>
    public DocumentPath RecentActionsPath => new(Collections.RecentActions, id);

    /// <summary>The same for the device, whichever account it uses.</summary>
    public DocumentPath DeviceRecentActionsPath =>
        DeviceKey.Length > 0 ? new(Collections.RecentActions, Cloud.DeviceKey.Hash(DeviceKey)) : RecentActionsPath;

    /// <summary>The fields of the user's profile.</summary>
    public Fields User => store.Read(new(Collections.User, id)).Fields;

    /// <summary>The account whose garden the user may read beside their own; empty if none. Cached, because queries need it for each player
    /// found.</summary>
    public string AccessibleGarden => field ??= store.Read(RecentActionsPath).Fields.GetFields("looks") is { } access
        && access.GetTimestamp("until") is { } expiry && expiry.Time > store.UtcNow ? access.GetString("at") : "";

    /// <summary>Call this when the user has proved access to the account.</summary>
    public void GrantGardenAccess(string account) => store.Merge(RecentActionsPath, new()
    {
        ["looks"] = new Fields { ["at"] = account, ["until"] = Timestamp.From(store.UtcNow + gardenAccessTime) },
    });

    /// <summary>The user's team; empty if none.</summary>
    public string GuildId => User.GetString("guild");

    /// <summary>Whether the user is the admin of their team.</summary>
    public bool IsAdmin => GuildId is { Length: > 0 } guildId && Members.GetAdminId(store.Read(new(Collections.Guild, guildId)).Fields) == id;
}
