using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tracking;

/// <summary>Stores and reports the advertising campaign from which the player installed the game.</summary>
public static class CampaignHandler
{
    static readonly Stored<string> installedFrom = new("InstallFromCampaignID", "", StorageScope.Device);

    public static void UpdateWithCampaignID(string? campaign)
    {
        if (string.IsNullOrEmpty(campaign)) return;
        FirebaseManager.I.WhenInitialized(() =>
        {
            installedFrom.Value = campaign;
            Game.Current.Find<IAnalytics>()?.SetProperty("campaign_id", campaign);
            TrackingManager.I.TrackEvent("install_from_campaign", ("campaign_id", campaign));
        });
    }
}
