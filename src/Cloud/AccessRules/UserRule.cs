namespace Trillium.Cloud;

/// <summary>Profiles of players. Players can change only their own profile, and not its team. Of the texts in a profile,
/// only the name is checked: if the game will show another one to others, check it in <see cref="AcceptWrite"/>, too.</summary>
sealed class UserRule : AccessRule
{
    /// <summary>An account with a profile is deleted after this time, unless <see cref="IsUsed"/> is true by then.</summary>
    static readonly TimeSpan unusedAccountLifetime = TimeSpan.FromDays(30);

    /// <summary>Fields that may contain only the id of the player's own account.</summary>
    static readonly string[] ownIdFields = ["firebaseUserId", "anonymousUserId", "guestUserId"];
    /// <summary>Fields that contain the player's ids at sign-in providers.</summary>
    static readonly string[] providerIdFields = ["facebookUserId", "appleUserId", "gamecenterUserId", "openpassUserId"];

    /// <summary>Fields that are computed when the owner reads the profile, and never stored: the number of devices on which the player uses the
    /// account, and the result of <see cref="GiftRequests.GetRecent"/>.</summary>
    const string DeviceCountField = "deviceCount", GiftRequestsField = "giftRequests";

    /// <summary>A change that removes the fields that only the owner may see.</summary>
    static readonly Fields hiddenFieldsRemoval = CreateRemoval([Gardens.FieldName, .. providerIdFields]);

    /// <summary>Whether the account counts as used: it has a name, a team or a linked sign-in provider, or was prepared for use on another
    /// device.</summary>
    public static bool IsUsed(Fields user) => user.ContainsKey("displayName") || user.GetString("guild").Length > 0
        || user.GetBool("isShared") || providerIdFields.Any(user.ContainsKey);

    /// <summary>Rejects queries that could reveal gardens or ids at sign-in providers. Queries for an exact id are allowed.</summary>
    public override Query? Restrict(Caller caller, Query query) =>
        query.Orders.Any(order => Gardens.IsGardenField(order.Field) || providerIdFields.Contains(order.Field))
        || query.Conditions.Any(condition => Gardens.IsGardenField(condition.Field)
            || (condition.Comparison != Comparison.Equal && providerIdFields.Contains(condition.Field)))
            ? throw new RequestRejectedException("Only its owner knows this") : query;

    public override Document GetView(Document user) =>
        hiddenFieldsRemoval.Keys.Any(user.Fields.ContainsKey)
            ? new(user.Path, user.Fields.Merge(hiddenFieldsRemoval), user.Version) { JsonLength = user.JsonLength } : user;

    public override Document GetView(Caller caller, Document user)
    {
        if (!user.Exists || (user.Id != caller.Id && user.Id != caller.AccessibleGardenId)) return GetView(user);
        var fields = Gardens.MergeGarden(caller.Store, user);
        if (user.Id == caller.Id)
        {
            fields[DeviceCountField] = (long)AccountDevices.GetActiveKeys(ReadAccount(caller)).Count;
            fields[GiftRequestsField] = GiftRequests.GetRecent(caller);
        }
        return new(user.Path, fields, user.Version);
    }

    public override int GetMaxLength(CloudSettings settings) => settings.MaxProfileLength;

    public override Fields AcceptWrite(Caller caller, Document current, Fields requested)
    {
        if (current.Id != caller.Id) throw new RequestRejectedException("This belongs to somebody else");
        requested.Remove(DeviceCountField);
        requested.Remove(GiftRequestsField);
        requested.Remove("guild");
        if (current.Fields.TryGetValue("guild", out var guild)) requested["guild"] = guild;
        // Do not store the client's time of expiry: its clock may be wrong.
        if (requested.TryGetValue("ttl", out var expiry) && !Equals(expiry, current.Fields.GetValueOrDefault("ttl")))
            requested["ttl"] = caller.Store.GetExpiry(unusedAccountLifetime);
        foreach (var fieldName in ownIdFields)
            if (requested.TryGetValue(fieldName, out var id) && id as string != caller.Id)
                throw new RequestRejectedException("This is somebody else's id");
        var providerUserIds = ReadAccount(caller).GetList("providers").OfType<Fields>().Select(provider => provider.GetString("userId"));
        foreach (var fieldName in providerIdFields)
            if (requested.TryGetValue(fieldName, out var id) && !providerUserIds.Contains(id as string))
                throw new RequestRejectedException("This account is not linked to that person");
        // Check only a new name: players whose name was allowed earlier must still be able to save.
        if (requested.GetValueOrDefault("displayName") is { } newName && !newName.Equals(current.Fields.GetValueOrDefault("displayName")))
        {
            BanList.RejectMuted(caller);
            requested["displayName"] = TextSanitizer.CleanName(requested.GetString("displayName"), caller.Settings.MaxNameLength);
            if (requested.GetString("displayName").Length == 0) throw new RequestRejectedException("Nobody may be called this");
            UpdateNameInTeam(caller, requested.GetString("displayName"));
        }
        if (TextSanitizer.CleanCountry(requested.GetString("country")) is { Length: > 0 } country && country != current.Fields.GetString("country"))
        {
            UpdateCountryInRankings(caller, country);
            NeighbourSchedule.FillCountry(caller, country);
        }
        if (!IsUsed(requested)) requested.TryAdd("ttl", caller.Store.GetExpiry(unusedAccountLifetime));
        Gardens.SaveSeparately(caller, requested);
        return requested;
    }

    /// <summary>The team's document contains the name, too: live queries notice only changes of the document itself.</summary>
    static void UpdateNameInTeam(Caller caller, string name)
    {
        if (caller.GuildId.Length == 0) return;
        var team = caller.Store.Read(new(Collections.Guild, caller.GuildId));
        caller.Store.Write(team.Path, Members.Update(team.Fields, caller.Id, new() { ["name"] = name }));
    }

    /// <summary>Leaderboards contain the country, too, because players can filter them by it. A team has the country of its founder.</summary>
    public static void UpdateCountryInRankings(Caller caller, string country)
    {
        UpdateEntries(caller.Id);
        // Neighbours move to where players need them, but their teams stay.
        if (caller.GuildId.Length == 0 || Ids.IsNeighbour(caller.Id)) return;
        var team = caller.Store.Read(new(Collections.Guild, caller.GuildId));
        if (team.Fields.GetString("founder") != caller.Id) return;
        caller.Store.Merge(team.Path, new() { ["country"] = country });
        UpdateEntries(team.Id);

        void UpdateEntries(string ownerId)
        {
            foreach (var path in Leaderboards.All.Select(board => Leaderboards.GetPath(board.Id, ownerId)))
                if (caller.Store.Read(path).Exists) caller.Store.Merge(path, new() { ["filterValue"] = country });
        }
    }

    static Fields ReadAccount(Caller caller) => caller.Store.Read(new(Collections.Account, caller.Id)).Fields;

    static Fields CreateRemoval(IEnumerable<string> fieldNames)
    {
        var change = new Fields();
        foreach (var fieldName in fieldNames) change[fieldName] = Marker.Delete;
        return change;
    }
}
