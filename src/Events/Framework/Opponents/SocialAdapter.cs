using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Events;

/// <summary>Supplies live events with the player's name and picture, and with opponents. The game uses a derived class.</summary>
public class SocialAdapter
{
    public static SocialAdapter I => Game.Current.Get(() => new SocialAdapter());

    /// <summary>Returns the player's name and country.</summary>
    public virtual GameEventUser GetCurrentUser() => new("You", Countries.I.Find(SystemRegion.Code).Code);

    /// <summary>The player's picture.</summary>
    public virtual Portrait Portrait => Portrait.Default;

    /// <summary>Returns opponents with different names.</summary>
    public virtual IReadOnlyList<GameEventUser> GetAroundUsers(int count) => GetFakeUsers(count);

    /// <summary>Invents opponents with different names. Returns fewer than requested if there are not enough names.</summary>
    public static IReadOnlyList<GameEventUser> GetFakeUsers(int count)
    {
        var random = Game.Current.Random;
        var names = Content.ReadText("given-names").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        random.Shuffle(names);
        var countries = Countries.I.All;
        return [.. names.Take(count).Select(name => new GameEventUser(name, countries[random.Next(countries.Count)].Code))];
    }
}
