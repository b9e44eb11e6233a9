namespace Trillium.Cloud;

/// <summary>What players show of themselves. Everybody writes their own, but neither a team nor a name at a provider that is not theirs.</summary>
sealed class UserRule : Rule
{
    /// <summary>How long an account waits for somebody who makes it their own.</summary>
    static readonly TimeSpan lifeOfEmptyAccounts = TimeSpan.FromDays(30);

    static readonly string[] own = ["firebaseUserId", "anonymousUserId", "guestUserId"];
    static readonly string[] provided = ["facebookUserId", "appleUserId", "gamecenterUserId", "openpassUserId"];

    /// <summary>What a document lacks for all but its owner.</summary>
    static readonly Fields hidden = Hide([Gardens.Field, .. provided]);

    /// <summary>Whether anybody has made this account their own.</summary>
    public static bool IsUsed(Fields user) => user.ContainsKey("displayName") || user.Text("guild").Length > 0
        || user.Flag("isShared") || provided.Any(user.ContainsKey);

    /// <summary>Who knows a person's name at a provider finds their account by it, but nobody finds out the name.</summary>
    public override Query? Narrow(Caller caller, Query query) =>
        query.Orders.Any(order => Gardens.IsIn(order.Field) || provided.Contains(order.Field))
        || query.Conditions.Any(condition => Gardens.IsIn(condition.Field)
            || (condition.Comparison != Comparison.Equal && provided.Contains(condition.Field)))
            ? throw new Refusal("Only its owner knows this") : query;

    public override Document Show(Document user) =>
        hidden.Keys.Any(user.Fields.ContainsKey) ? new(user.Path, user.Fields.Merge(hidden), user.Version) : user;

    public override Document Show(Caller caller, Document user) =>
        user.Exists && (user.Id == caller.Id || user.Id == caller.OpenGarden)
            ? new(user.Path, Gardens.Join(caller.Store, user), user.Version) : Show(user);

    public override int Longest(CloudSettings settings) => settings.LongestProfile;

    public override Fields Write(Caller caller, Document before, Fields after)
    {
        if (before.Id != caller.Id) throw new Refusal("This belongs to somebody else");
        after.Remove("guild");
        if (before.Fields.TryGetValue("guild", out var guild)) after["guild"] = guild;
        // The device's clock may be wrong, and what is no moment would be in the way of all that have one.
        if (after.TryGetValue("ttl", out var end) && !Equals(end, before.Fields.GetValueOrDefault("ttl")))
            after["ttl"] = Stamp.Of(caller.Store.Date + lifeOfEmptyAccounts);
        foreach (var name in own)
            if (after.TryGetValue(name, out var id) && id as string != caller.Id) throw new Refusal("This is somebody else's id");
        var people = caller.Store.Read(new(Collections.Account, caller.Id)).Fields.List("providers").OfType<Fields>()
            .Select(person => person.Text("userId"));
        foreach (var name in provided)
            if (after.TryGetValue(name, out var id) && !people.Contains(id as string)) throw new Refusal("This account is not linked to that person");
        // Earlier versions have taken names that are refused today: who has one keeps it, and all else that lies here.
        if (after.GetValueOrDefault("displayName") is { } called && !called.Equals(before.Fields.GetValueOrDefault("displayName")))
        {
            after["displayName"] = Plain.Name(after.Text("displayName"), caller.Settings.LongestName);
            if (after.Text("displayName").Length == 0) throw new Refusal("Nobody may be called this");
        }
        if (after.Text("country") is { Length: > 0 } country && country != before.Fields.Text("country")) Plans.Visit(caller, country);
        if (!IsUsed(after)) after.TryAdd("ttl", Stamp.Of(caller.Store.Date + lifeOfEmptyAccounts));
        Gardens.Part(caller, after);
        return after;
    }

    static Fields Hide(IEnumerable<string> names)
    {
        var change = new Fields();
        foreach (var name in names) change[name] = Marker.Delete;
        return change;
    }
}
