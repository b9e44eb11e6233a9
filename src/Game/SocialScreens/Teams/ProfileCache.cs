using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Caches the profiles of other players by their id.</summary>
public sealed class ProfileCache
{
    readonly Dictionary<string, Person> profiles = [];
    readonly HashSet<string> requestedIds = [], deletedIds = [];

    public static ProfileCache I => Game.Current.Get(() => new ProfileCache());

    /// <summary>Raised when profiles have been loaded, or one requested by <see cref="FindOrRequest"/> was not found.</summary>
    public event Action? Loaded;

    /// <summary>Returns a player's profile, or null if it is unknown. Starts to load it if necessary.</summary>
    public Person? FindOrRequest(string id)
    {
        if (id == SocialAccountData.UserID)
            return new(id, SocialAccountData.UserName, SocialAccountData.UserCountry, SocialAccountData.UserPortrait, SocialAccountData.UserLevel);
        if (profiles.TryGetValue(id, out var person)) return person;
        if (requestedIds.Add(id)) FirestoreManager.I.GetData(Collection.User, id, answer =>
        {
            // After a failure the next call tries again.
            if (!answer.Succeeded) requestedIds.Remove(id);
            if (!answer.Succeeded) return;
            if (answer.Value!.Exists) Add(answer.Value);
            else deletedIds.Add(id);
            Loaded?.Invoke();
        });
        return null;
    }

    /// <summary>Returns the name to show for the author of a message; empty until it is known.</summary>
    public string GetName(string id) => FindOrRequest(id)?.Name ?? (deletedIds.Contains(id) ? "A former member" : "");

    public void Add(Document user)
    {
        var name = user.Fields.GetString("displayName");
        profiles[user.Id] =
            new(user.Id, name, user.Fields.GetString("country"),
                Portrait.ForPlayer(user.Fields.GetString(SocialAccountData.PortraitField), name), null);
    }

    /// <summary>Returns the members of a team by descending level, with the profiles known so far.</summary>
    public IReadOnlyList<TeamMember> GetMembers(GuildInfo team) =>
    [
        .. team.Members.Select(member => (Info: member, Person: GetPerson(member))).OrderByDescending(member => member.Person.Level)
            .Select((member, i) => new TeamMember(member.Person, i + 1) { IsHead = member.Info.IsAdmin, HelpCount = member.Info.HelpCount }),
    ];

    Person GetPerson(MemberInfo member) =>
        member.Uid == SocialAccountData.UserID ? FindOrRequest(member.Uid)!
        : profiles.TryGetValue(member.Uid, out var person) ? person with { Level = member.Level }
        : new(member.Uid, member.Name, "", Portrait.FromName(member.Name), member.Level);

    /// <summary>Loads the profiles of all members of a team.</summary>
    public IEnumerator<Wait> LoadMembers(string guildId)
    {
        var users = new Request<IReadOnlyList<Document>>(onAnswer => GuildManager.I.LoadMembers(guildId, callback: onAnswer));
        yield return users;
        foreach (var user in users.Value ?? []) Add(user);
        Loaded?.Invoke();
    }
}
