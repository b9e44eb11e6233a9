using Trillium.Ads;
using Trillium.App;
using Trillium.Events;

namespace Trillium.Screens;

/// <summary>Implements what the live events need from the game, because their project cannot reference it.</summary>
public sealed class CustomGameEventDelegate : IGameEventManager
{
    /// <summary>Returns the player's current level, counted from 1.</summary>
    public int GetCurrentLevel() => GameData.LevelNumber;

    public void TrackEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters) =>
        ITracking.I?.TrackEvent(name, [.. parameters]);

    public void Play() => StateHome.I.PressPlay();

    public void SetEnableBannerAds(bool isEnabled)
    {
        if (isEnabled) AdsManager.I.ShowBannerOnEnter();
        else AdsManager.I.HideBanner();
    }
}
