using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Tells an event who plays. A social client that knows the player's name puts its own in this one's place.</summary>
public class SocialAdapter
{
    public static SocialAdapter I => Game.Current.Get(() => new SocialAdapter());

    /// <summary>The player, as others see them.</summary>
    public virtual GameEventUser GetCurrentUser() => new("You", Countries.I.Find(SystemRegion.Code).Code);

    /// <summary>The player's picture.</summary>
    public virtual Portrait Portrait => Portrait.Usual;

    /// <summary>Opponents for the player, with different names.</summary>
    public virtual IReadOnlyList<GameEventUser> GetAroundUsers(int numberOfUser) => GetFakeUsers(numberOfUser);

    /// <summary>Invents opponents. No two of them share a name, so there are never more than there are names.</summary>
    public static IReadOnlyList<GameEventUser> GetFakeUsers(int numberOfUser)
    {
        var random = Game.Current.Random;
        var names = Content.Text("given-names").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        random.Shuffle(names);
        var countries = Countries.I.All;
        return [.. names.Take(numberOfUser).Select(name => new GameEventUser(name, countries[random.Next(countries.Count)].Code))];
    }
}
