using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>The chain of gifts that hangs in the garden for a season: each can be taken once, and only after the one before.</summary>
/// <param name="Key">What the setting said, under which it is kept how far the player has come. A new season begins anew.</param>
/// <param name="End">In the player's own time.</param>
public sealed record EventOffer(string Key, EventOfferKind Kind, DateTime End)
{
    const int RequiredLevel = 5;

    Stored<int> LastTaken => field ??= new("EventOffer" + Key, -1, Fate.Account);

    /// <summary>The present chain, as long as something of it is left; null for none. It is the one in the settings, and after its end that of the
    /// season.</summary>
    public static EventOffer? Current =>
        GameData.GetCurrentLevel() + 1 >= RequiredLevel && TimeServerManager.I.Known is { } now
        && (Set is { } set && set.End > now ? set : Read(OfSeason(now))) is { IsOver: false } offer ? offer : null;

    /// <summary>The pack that can be taken now, counted from 0.</summary>
    public int Next => LastTaken.Value + 1;

    public bool IsOver => TimeLeft <= TimeSpan.Zero || Next >= Kind.Packs.Count;

    public TimeSpan TimeLeft => End - TimeServerManager.I.CurrentDateTime;

    /// <summary>Null for a text that tells no end, as "12/31/2026 18:00:00,winter" does.</summary>
    public static EventOffer? Read(string text)
    {
        var parts = text.Split(',');
        if (!DateTime.TryParse(parts[0], CultureInfo.InvariantCulture, out var end)) return null;
        return new(text, EventOfferKind.All.FirstOrDefault(kind => kind.Name == parts.ElementAtOrDefault(1)) ?? EventOfferKind.All[0], end);
    }

    /// <summary>Null, and a line in the log, where the settings make no sense.</summary>
    static EventOffer? Set
    {
        get
        {
            if (FirebaseRemoteConfigMgr.EventOffer is not { Length: > 0 } text) return null;
            var offer = Read(text);
            if (offer is null) FirebaseRemoteConfigMgr.LeaveOut("EventOffer", $"\"{text}\" tells no end");
            return offer;
        }
    }

    /// <summary>Marks a pack as taken; it is given in the same step.</summary>
    public void OnTaken(int pack) => LastTaken.Value = Math.Max(LastTaken.Value, pack);

    /// <summary>Takes a free pack and answers what was in it: nothing, if it is not its turn.</summary>
    public Reward[] TakeFree(int pack)
    {
        if (IsOver || Next != pack || !Kind.Packs[pack].IsFree) return [];
        OnTaken(pack);
        var rewards = Kind.Packs[pack].Rewards;
        foreach (var reward in rewards) reward.Grant(Kind.Title);
        return rewards;
    }

    /// <summary>What the setting would say in a season that has a chain.</summary>
    static string OfSeason(DateTime now) =>
        SpecialThemeManager.I.Season is { } season && season.Contains(now)
        && EventOfferKind.All.FirstOrDefault(kind => kind.Season == season.Name) is { } kind
            ? string.Create(CultureInfo.InvariantCulture, $"{season.GetEnd(now):MM/dd/yyyy HH:mm:ss},{kind.Name}")
            : "";
}
