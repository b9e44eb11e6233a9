using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Built-in audio ads, which advertise nothing: a bird comes and sings.</summary>
public sealed class LocalAudioAds : IAudioAds
{
    readonly Game game = Game.Current;
    double? lastPlayedAt;
    Songbird? bird;

    public bool IsPlaying => bird is { IsAlive: true };

    public void Show(string location, Action<bool> onStarted)
    {
        var settings = AudioAdSettings.Current;
        var isDue = settings.IsEnabled && !IsPlaying && GameData.LevelNumber >= settings.StartLevel
            && !(game.Clock.Game < lastPlayedAt + settings.MinInterval);
        if (isDue)
        {
            lastPlayedAt = game.Clock.Game;
            bird = game.Persistent.Add(new Songbird());
        }
        game.Post(() => onStarted(isDue));
    }

    public void Stop() => bird?.FlyAway();
}
