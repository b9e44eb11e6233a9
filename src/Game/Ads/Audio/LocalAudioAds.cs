using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>The audio ads of a garden that advertises nothing: a bird comes and sings.</summary>
public sealed class LocalAudioAds : IAudioAds
{
    readonly Game game = Game.Current;
    double? lastSong;
    Songbird? bird;

    public bool IsPlaying => bird is { IsAlive: true };

    public void Show(string location, Action<bool> played)
    {
        var settings = AudioAdSettings.Current;
        var isDue = settings.IsEnabled && !IsPlaying && GameData.GetCurrentLevel() + 1 >= settings.StartLevel
            && !(game.Clock.Game < lastSong + settings.Pacing);
        if (isDue)
        {
            lastSong = game.Clock.Game;
            bird = game.Lasting.Add(new Songbird());
        }
        game.Post(() => played(isDue));
    }

    public void Remove() => bird?.FlyAway();
}
