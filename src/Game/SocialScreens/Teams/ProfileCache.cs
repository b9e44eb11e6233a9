using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Whom the player has met in teams, known by their id.</summary>
public sealed class People
{
    readonly Dictionary<string, Person> known = [];
    readonly HashSet<string> asked = [];

    public static People I => Game.Current.Get(() => new People());

    /// <summary>Somebody who was looked up is known now.</summary>
    public event Action? Learned;

    /// <summary>Who that is; null while the cloud is asked, and for who has gone.</summary>
    public Person? Find(string id)
    {
        if (id == SocialAccountData.UserID)
            return new(id, SocialAccountData.UserName, SocialAccountData.UserCountry, SocialAccountData.UserPortrait, SocialAccountData.UserLevel);
        if (known.TryGetValue(id, out var person)) return person;
        if (asked.Add(id)) FirestoreManager.I.GetData(Collection.User, id, answer =>
        {
            // Where nobody answered, the next look asks again.
            if (!answer.Succeeded) asked.Remove(id);
            if (answer is not { Succeeded: true, Value.Exists: true }) return;
            Learn(answer.Value);
            Learned?.Invoke();
        });
        return null;
    }

    public void Learn(Document user)
    {
        var name = user.Fields.GetString("displayName");
        known[user.Id] =
            new(user.Id, name, user.Fields.GetString("country"), Portrait.Of(user.Fields.GetString(SocialAccountData.PortraitField), name), null);
    }

    /// <summary>Who is in a team, the highest level first, as far as they are known.</summary>
    public IReadOnlyList<TeamMember> MembersOf(GuildInfo team) =>
    [
        .. team.Members.Select(member => (Info: member, Person: PersonOf(member))).OrderByDescending(member => member.Person.Level)
            .Select((member, i) => new TeamMember(member.Person, i + 1) { IsHead = member.Info.IsAdmin, Help = member.Info.Help }),
    ];

    Person PersonOf(MemberInfo member) =>
        member.Uid == SocialAccountData.UserID ? Find(member.Uid)!
        : known.TryGetValue(member.Uid, out var person) ? person with { Level = member.Level }
        : new(member.Uid, member.Name, "", Portrait.OfName(member.Name), member.Level);

    /// <summary>Looks up all members of a team at once.</summary>
    public IEnumerator<Wait> Meet(string guildId)
    {
        var users = new Reply<IReadOnlyList<Document>>(answer => GuildManager.I.LoadMembers(guildId, callback: answer));
        yield return users;
        foreach (var user in users.Value ?? []) Learn(user);
    }
}
