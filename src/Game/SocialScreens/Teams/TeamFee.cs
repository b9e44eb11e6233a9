using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>The coins for creating or editing a team. They are taken before the request, and returned if the request fails.</summary>
static class TeamFee
{
    /// <summary>The pending payment. Its id is the marker of a new team or the id of an edited one. Its details are the price and the edited team's
    /// previous values, separated by a slash.</summary>
    static readonly PendingOperation payment = new("TeamFee_Payment");

    /// <summary>Whether coins have been taken for a change that the cloud has not confirmed yet.</summary>
    public static bool IsPending => payment.IsPending;

    /// <param name="team">The team to edit; null for a new one.</param>
    /// <param name="marker">Identifies the new team, because another device may put the player in a different one meanwhile.</param>
    public static bool TryTake(int price, GuildInfo? team, string marker = "")
    {
        if (!Stock.Coins.TryTake(price, "team")) return false;
        payment.Begin(team?.Id ?? marker, $"{price}/{GetEditableValues(team)}");
        return true;
    }

    /// <summary>Completes the pending payment, and returns the coins if the change is missing in the cloud.</summary>
    /// <param name="team">The player's current team in the cloud; null if there is none.</param>
    public static void Settle(GuildInfo? team)
    {
        if (!IsPending) return;
        var details = payment.Details.Split('/', 2);
        if (team is null || GetEditableValues(team) == details[1] || !IsPaidTeam(team))
            Stock.Coins.Change(int.Parse(details[0]), "team");
        payment.Complete();
    }

    /// <summary>Whether the pending payment is for this team. Earlier versions stored no id for an edited team.</summary>
    static bool IsPaidTeam(GuildInfo team) => payment.Id.Length == 0 || payment.Id == team.Id || HasMarker(team, payment.Id);

    /// <summary>Imports the pending coins of an earlier version, which stored them as three values.</summary>
    public static void ImportLegacy()
    {
        var price = new Stored<int>("TeamFee", 0, StorageScope.LocalProgress);
        if (price.Value == 0) return;
        var previousValues = new Stored<string>("TeamFee_Former", "", StorageScope.LocalProgress);
        var marker = new Stored<string>("TeamFee_Mark", "", StorageScope.LocalProgress);
        payment.Begin(marker.Value, $"{price.Value}/{previousValues.Value}");
        price.Delete();
        previousValues.Delete();
        marker.Delete();
    }

    /// <summary>Adds a marker by which the new team is recognized later.</summary>
    public static Fields AddMarker(Fields info, string marker) => info.Merge(new() { ["sharedData"] = new Fields { ["mark"] = marker } });

    public static bool HasMarker(GuildInfo team, string marker) => team.Document.Fields.GetFields("sharedData")?.GetString("mark") == marker;

    /// <summary>Returns all editable values of a team as one text.</summary>
    public static string GetEditableValues(GuildInfo? team) => team is null ? "" : $"{team.BadgeId}/{team.RequiredLevel}/{team.Description}";
}
