using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The coins for creating or editing a team. They are taken before the request and stay pending until its result is known. Even if the game
/// is closed or the connection lost, they are spent once or not at all.</summary>
static class TeamFee
{
    static readonly Stored<int> pendingCoins = new("TeamFee", 0, StorageScope.Progress);
    static readonly Stored<string> previousTeam = new("TeamFee_Former", "", StorageScope.Progress);

    /// <summary>Identifies the new team: meanwhile another device may have put the player in a different one.</summary>
    static readonly Stored<string> marker = new("TeamFee_Mark", "", StorageScope.Progress);

    /// <summary>Whether it is unknown if the coins have been spent.</summary>
    public static bool IsPending => pendingCoins.Value > 0;

    /// <param name="team">The team to edit; null for a new one.</param>
    /// <param name="newMarker">Identifies the new team.</param>
    public static bool TryTake(int price, GuildInfo? team, string newMarker = "")
    {
        if (!Stock.Coins.TryTake(price, "team")) return false;
        (pendingCoins.Value, previousTeam.Value, marker.Value) = (price, GetEditableValues(team), newMarker);
        Storage.I.Save();
        return true;
    }

    /// <summary>Returns the coins if the team shows that nothing has changed. The response does not count, because it may be lost.</summary>
    /// <param name="team">The player's current team in the cloud; null if there is none.</param>
    public static void Settle(GuildInfo? team)
    {
        if (!IsPending) return;
        if (team is null || GetEditableValues(team) == previousTeam.Value || (marker.Value.Length > 0 && !HasMarker(team, marker.Value)))
            Stock.Coins.Change(pendingCoins.Value, "team");
        pendingCoins.Delete();
        previousTeam.Delete();
        marker.Delete();
    }

    public static Fields AddMarker(Fields info, string marker) => info.Merge(new() { ["sharedData"] = new Fields { ["mark"] = marker } });

    public static bool HasMarker(GuildInfo team, string marker) => team.Document.Fields.GetFields("sharedData")?.GetString("mark") == marker;

    /// <summary>Returns all editable values of a team as one text.</summary>
    public static string GetEditableValues(GuildInfo? team) => team is null ? "" : $"{team.BadgeId}/{team.LevelRequire}/{team.Description}";
}
