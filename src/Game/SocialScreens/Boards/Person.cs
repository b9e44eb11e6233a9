using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A player as shown in lists.</summary>
/// <param name="Level">The player's level; null if the list does not contain it.</param>
public sealed record Person(string Id, string Name, string Country, Portrait Portrait, int? Level)
{
    /// <summary>Whether this is a neighbour: a simulated player.</summary>
    public bool IsNeighbour => Cloud.Ids.IsNeighbour(Id);

    /// <summary>Creates a person from a row of a ranking, with its score as the level. The player's own row uses the current profile,
    /// because the rows can be some minutes old.</summary>
    public static Person FromRow(RankingRow row)
    {
        var entry = row.Entry!;
        return row.IsOwn && SocialAccountData.UserName.Length > 0
            ? new(entry.Uid, SocialAccountData.UserName, SocialAccountData.UserCountry, SocialAccountData.UserPortrait, entry.Value)
            : new(entry.Uid, entry.DisplayName, entry.FilterValue, Portrait.ForPlayer(entry.Portrait, entry.DisplayName), entry.Value);
    }
}
