namespace Trillium.Cloud;

/// <summary>The user and the device behind a request, with access to the store.</summary>
sealed class Caller(Store store, CloudSettings settings, string id)
{
    /// <summary>How long players may read the garden (saved progress) of another account of theirs, to choose between the two.</summary>
    static readonly TimeSpan gardenAccessTime = TimeSpan.FromMinutes(10);

    public Store Store => store;
    public CloudSettings Settings => settings;

    /// <summary>The id of the user's account; empty if the user is not signed in.</summary>
    public string Id => id;

    /// <summary>The public key that the device has proved to own; empty if unknown, as for simulated players.</summary>
    public string DeviceKey { get; init; } = "";

    /// <summary>The client's IP address or, for IPv6, its address range. Empty if there is none, as for a client in this process.</summary>
    public string NetworkAddress { get; init; } = "";

    /// <summary>Text that the client signs to prove that it owns its keys.</summary>
    public string Challenge { get; init; } = "";

    /// <summary>The path of the document that records the user's recent actions, such as requests for gifts.</summary>
    public DocumentPath RecentActionsPath => new(Collections.RecentActions, id);

    /// <summary>The path of the document that records recent actions on the device, whichever account they were done with. Same as
    /// <see cref="RecentActionsPath"/> if the device is unknown.</summary>
    public DocumentPath DeviceRecentActionsPath =>
        DeviceKey.Length > 0 ? new(Collections.RecentActions, Cloud.DeviceKey.Hash(DeviceKey)) : RecentActionsPath;

    /// <summary>The fields of the user's profile.</summary>
    public Fields User => store.Read(new(Collections.User, id)).Fields;

    /// <summary>The id of another account whose garden (saved progress) the user may read at the moment; empty if none. Cached, because queries need
    /// it for each player found.</summary>
    public string AccessibleGardenId => field ??= store.Read(RecentActionsPath).Fields.GetFields("looks") is { } access
        && access.GetTimestamp("until") is { } expiry && expiry.Time > store.UtcNow ? access.GetString("at") : "";

    /// <summary>Call this only when the user has proved access to the other account.</summary>
    public void GrantGardenAccess(string accountId) => store.Merge(RecentActionsPath, new()
    {
        ["looks"] = new Fields { ["at"] = accountId, ["until"] = Timestamp.From(store.UtcNow + gardenAccessTime) },
    });

    /// <summary>The id of the user's team; empty if the user has none.</summary>
    public string GuildId => User.GetString("guild");

    /// <summary>Whether the user is the admin of their team.</summary>
    public bool IsAdmin => GuildId is { Length: > 0 } guildId && Members.GetAdminId(store.Read(new(Collections.Guild, guildId)).Fields) == id;
}
