using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Caches the profiles of other team members by their id.</summary>
public sealed class ProfileCache
{
    readonly Dictionary<string, Person> profiles = [];
    readonly HashSet<string> requested = [], deleted = [];

    public static ProfileCache I => Game.Current.Get(() => new ProfileCache());

    /// <summary>Raised when a profile has been loaded.</summary>
    public event Action? Loaded;

    /// <summary>Returns a profile, or null while it is loading and for deleted accounts.</summary>
    public Person? Find(string id)
    {
        if (id == SocialAccountData.UserID)
            return new(id, SocialAccountData.UserName, SocialAccountData.UserCountry, SocialAccountData.UserPortrait, SocialAccountData.UserLevel);
        if (profiles.TryGetValue(id, out var person)) return person;
        if (requested.Add(id)) FirestoreManager.I.GetData(Collection.User, id, answer =>
        {
            // After a failure the next call tries again.
            if (!answer.Succeeded) requested.Remove(id);
            if (!answer.Succeeded) return;
            if (answer.Value!.Exists) Add(answer.Value);
            else deleted.Add(id);
            Loaded?.Invoke();
        });
        return null;
    }

    /// <summary>Returns the name of somebody who has written to the team; nothing while it is loading.</summary>
    public string GetName(string id) => Find(id)?.Name ?? (deleted.Contains(id) ? "A former member" : "");

    public void Add(Document user)
    {
        var name = user.Fields.GetString("displayName");
        profiles[user.Id] =
            new(user.Id, name, user.Fields.GetString("country"),
                Portrait.FindOrDefault(user.Fields.GetString(SocialAccountData.PortraitField), name), null);
    }

    /// <summary>Returns the members of a team by descending level, with the profiles known so far.</summary>
    public IReadOnlyList<TeamMember> GetMembers(GuildInfo team) =>
    [
        .. team.Members.Select(member => (Info: member, Person: GetPerson(member))).OrderByDescending(member => member.Person.Level)
            .Select((member, i) => new TeamMember(member.Person, i + 1) { IsHead = member.Info.IsAdmin, Help = member.Info.Help }),
    ];

    Person GetPerson(MemberInfo member) =>
        member.Uid == SocialAccountData.UserID ? Find(member.Uid)!
        : profiles.TryGetValue(member.Uid, out var person) ? person with { Level = member.Level }
        : new(member.Uid, member.Name, "", Portrait.FromName(member.Name), member.Level);

    /// <summary>Loads the profiles of all members of a team.</summary>
    public IEnumerator<Wait> LoadMembers(string guildId)
    {
        var users = new Reply<IReadOnlyList<Document>>(answer => GuildManager.I.LoadMembers(guildId, callback: answer));
        yield return users;
        foreach (var user in users.Value ?? []) Add(user);
    }
}
