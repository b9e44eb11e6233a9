using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tracking;

/// <summary>Stores and reports the advertising campaign from which the player installed the game.</summary>
public static class CampaignHandler
{
    static readonly Stored<string> installCampaign = new("InstallFromCampaignID", "", StorageScope.Device);

    public static void UpdateWithCampaignID(string? campaignId)
    {
        if (string.IsNullOrEmpty(campaignId)) return;
        FirebaseManager.I.WhenInitialized(() =>
        {
            installCampaign.Value = campaignId;
            Game.Current.Find<IAnalytics>()?.SetUserProperty("campaign_id", campaignId);
            TrackingManager.I.TrackEvent("install_from_campaign", ("campaign_id", campaignId));
        });
    }
}
