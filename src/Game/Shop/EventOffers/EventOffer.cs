using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Shop;

/// <summary>An offer for a limited time: a chain of gifts, some free and some from the store, which are claimed one after the other.</summary>
/// <param name="Key">Text that defines the offer, see <see cref="Parse"/>. Also part of the storage key, so that a new offer starts from the
/// beginning.</param>
/// <param name="End">When the offer ends, in local time.</param>
public sealed record EventOffer(string Key, EventOfferKind Kind, DateTime End)
{
    const int RequiredLevel = 5;

    Stored<int> LastClaimedIndex => field ??= new("EventOffer" + Key, -1, StorageScope.Account);

    /// <summary>The offer that the player can use now; null if there is none.</summary>
    public static EventOffer? Current =>
        GameData.LevelNumber >= RequiredLevel && TimeServerManager.I.KnownDateTime is { } now
        && (FromSettings is { } configured && configured.End > now ? configured : Parse(GetSeasonSetting(now))) is { IsOver: false } offer
            ? offer : null;

    /// <summary>Index of the gift that can be claimed next; the number of gifts if all were claimed.</summary>
    public int NextIndex => LastClaimedIndex.Value + 1;

    public bool IsOver => TimeLeft <= TimeSpan.Zero || NextIndex >= Kind.Packs.Count;

    public TimeSpan TimeLeft => TimeServerManager.I.GetTimeUntil(End);

    /// <summary>Parses a setting such as "12/31/2026 18:00:00,winter". Without a name, it is the first kind of offer. Returns null if the end date
    /// or the name is not valid.</summary>
    public static EventOffer? Parse(string text)
    {
        var parts = text.Split(',', StringSplitOptions.TrimEntries);
        var kind = parts.Length == 1 ? EventOfferKind.All[0] : EventOfferKind.All.FirstOrDefault(kind => kind.Name == parts[1]);
        return kind is not null && DateTime.TryParse(parts[0], CultureInfo.InvariantCulture, out var end) ? new(text, kind, end) : null;
    }

    /// <summary>The offer from the settings; null if there is none.</summary>
    internal static EventOffer? FromSettings
    {
        get
        {
            if (FirebaseRemoteConfigMgr.EventOffer is not { Length: > 0 } text) return null;
            var offer = Parse(text);
            if (offer is null)
            {
                var names = string.Join(" or ", EventOfferKind.All.Select(kind => kind.Name));
                FirebaseRemoteConfigMgr.WarnIgnored("EventOffer", $"\"{text}\" is not an end date and {names}, such as \"12/31/2026 18:00:00,winter\"");
            }
            return offer;
        }
    }

    /// <summary>Marks a gift as claimed. Grant its rewards in the same frame, so that both are saved together.</summary>
    public void MarkClaimed(int index) => LastClaimedIndex.Value = Math.Max(LastClaimedIndex.Value, index);

    /// <summary>Grants the rewards of a free gift and returns them; empty if it cannot be claimed now.</summary>
    public Reward[] ClaimFree(int index)
    {
        if (IsOver || NextIndex != index || !Kind.Packs[index].IsFree) return [];
        MarkClaimed(index);
        var rewards = Kind.Packs[index].Rewards;
        foreach (var reward in rewards) reward.Grant(Kind.Title);
        return rewards;
    }

    /// <summary>Returns the current season's offer in the format of the setting; empty if there is none.</summary>
    static string GetSeasonSetting(DateTime now) =>
        SpecialThemeManager.I.FindSeason(now) is { } season && EventOfferKind.All.FirstOrDefault(kind => kind.Season == season.Name) is { } kind
            ? string.Create(CultureInfo.InvariantCulture, $"{season.GetEnd(now):MM/dd/yyyy HH:mm:ss},{kind.Name}")
            : "";
}
