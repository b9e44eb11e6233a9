using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A player as shown in lists.</summary>
/// <param name="Level">Null if the list does not contain it.</param>
public sealed record Person(string Id, string Name, string Country, Portrait Portrait, int? Level)
{
    /// <summary>Whether the player is invented by the game.</summary>
    public bool IsNeighbour => Cloud.Ids.IsNeighbour(Id);

    /// <summary>Uses the current profile for the player's own row, because the ranking may still have the previous one.</summary>
    public static Person FromRow(RankingRow row)
    {
        var entry = row.Entry!;
        return row.IsOwn && SocialAccountData.UserName.Length > 0
            ? new(entry.Uid, SocialAccountData.UserName, SocialAccountData.UserCountry, SocialAccountData.UserPortrait, entry.Value)
            : new(entry.Uid, entry.DisplayName, entry.FilterValue, Portrait.FindOrDefault(entry.Portrait, entry.DisplayName), entry.Value);
    }
}
