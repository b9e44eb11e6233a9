using Trillium.Engine;

namespace Trillium.Events;

/// <summary>What the events ask of the game around them.</summary>
public interface IGameEventManager
{
    static IGameEventManager I => Game.Current.Get<IGameEventManager>(() => new Nobody());

    /// <summary>The level that the player plays next, as they see it, from 1.</summary>
    int GetCurrentLevel();

    void TrackEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters);

    /// <summary>The player wants to play: begins the next level.</summary>
    void Play();

    /// <summary>Whether the banner may stand at the foot of the canvas, for an event that needs the room.</summary>
    void SetEnableBannerAds(bool isEnabled);

    /// <summary>While no game is around them.</summary>
    sealed class Nobody : IGameEventManager
    {
        public int GetCurrentLevel() => 1;
        public void TrackEvent(string name, params ReadOnlySpan<(string Key, object? Value)> parameters) { }
        public void Play() { }
        public void SetEnableBannerAds(bool isEnabled) { }
    }
}
