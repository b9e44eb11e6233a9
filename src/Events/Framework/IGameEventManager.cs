using Trillium.Engine;

namespace Trillium.Events;

/// <summary>Functions that the game implements for live events, because this project cannot refer to the game.</summary>
public interface IGameEventManager
{
    static IGameEventManager I => Game.Current.Get<IGameEventManager>(() => new NullGameEventManager());

    /// <summary>Returns the number of the level in progress, or else of the next one. Counted from 1.</summary>
    int GetCurrentLevel();

    void TrackEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters);

    /// <summary>Starts the next level.</summary>
    void Play();

    /// <summary>Allows or hides the banner ad at the bottom of the screen.</summary>
    void SetEnableBannerAds(bool isEnabled);

    /// <summary>Used if the game has registered no implementation.</summary>
    sealed class NullGameEventManager : IGameEventManager
    {
        public int GetCurrentLevel() => 1;
        public void TrackEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters) { }
        public void Play() { }
        public void SetEnableBannerAds(bool isEnabled) { }
    }
}
