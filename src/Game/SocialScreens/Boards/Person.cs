using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A player as one meets them in lists.</summary>
/// <param name="Level">Null where the list does not tell it.</param>
public sealed record Person(string Id, string Name, string Country, Portrait Portrait, int? Level)
{
    /// <summary>Invented by the game.</summary>
    public bool IsNeighbour => Cloud.Ids.IsNeighbour(Id);

    /// <summary>The player themselves look as they have chosen, whatever the ranking still remembers.</summary>
    public static Person Of(RankingRow row)
    {
        var entry = row.Entry!;
        return row.IsOwn && SocialAccountData.UserName.Length > 0
            ? new(entry.Uid, SocialAccountData.UserName, SocialAccountData.UserCountry, SocialAccountData.UserPortrait, entry.Value)
            : new(entry.Uid, entry.DisplayName, entry.FilterValue, Portrait.Of(entry.Portrait, entry.DisplayName), entry.Value);
    }
}
