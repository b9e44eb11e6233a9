using System.Text.Json;
using Trillium.App;

namespace Trillium.Ads;

/// <summary>Imports the ad data of older versions, which stored it separately. After that it is stored like all other values.</summary>
public sealed partial class AdsManager : ISaveData
{
    public bool DataChanged { get; set; }

    public string GetData() => "";

    public void SetData(string data)
    {
        if (data.Length == 0) return;
        using var content = JsonDocument.Parse(data);
        var (areRemoved, watched) = (content.RootElement.GetProperty("RemoveAds").GetBoolean(),
            content.RootElement.GetProperty("RewardAdsViewed").GetInt32());
        if (areRemoved) GameData.SetRemoveAds();
        videosWatched.Value = Math.Max(videosWatched.Value, watched);
        DataChanged = true;
        SaveGameManager.I.Save();
    }
}
