using System.Text.Json;
using Trillium.App;

namespace Trillium.Ads;

/// <summary>This part imports the ad data that older versions saved as a text of its own, and then empties that text.</summary>
public sealed partial class AdsManager : ISaveData
{
    public bool DataChanged { get; set; }

    public string GetData() => "";

    public void SetData(string data)
    {
        if (data.Length == 0) return;
        using var content = JsonDocument.Parse(data);
        var (areAdsRemoved, watchedCount) = (content.RootElement.GetProperty("RemoveAds").GetBoolean(),
            content.RootElement.GetProperty("RewardAdsViewed").GetInt32());
        if (areAdsRemoved) GameData.SetRemoveAds();
        watchedVideoCount.Value = Math.Max(watchedVideoCount.Value, watchedCount);
        DataChanged = true;
        SaveGameManager.I.Save();
    }
}
