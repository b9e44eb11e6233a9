using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Plays one piece of music over and over. Another one begins when it has faded away.</summary>
public sealed class Jukebox
{
    const float FadeTime = 1;

    readonly Sounds sounds;
    Voice? voice;
    string playing = "";
    bool isFading;
    string wanted = "";
    float volume;

    internal Jukebox(Sounds sounds) => this.sounds = sounds;

    /// <summary>The player's switch. While it is off, music waits where it stands.</summary>
    public bool IsOn { get; set; } = true;

    /// <summary>Set by whoever wants silence for a while.</summary>
    public bool IsPaused { get; set; }

    /// <summary>What is heard now; empty in silence.</summary>
    public string Playing => voice is { IsPlaying: true, Paused: false } ? playing : "";

    public void Play(string name, float volume = 1) => (wanted, this.volume) = (name, volume);

    public void Stop() => wanted = "";

    /// <summary>Brings what is heard one step nearer to what is wanted, once a frame.</summary>
    internal void Follow()
    {
        var isSilent = !IsOn || IsPaused;
        if (voice is { IsPlaying: true })
        {
            voice.Paused = isSilent;
            if (isFading || playing == wanted) return;
            isFading = true;
            voice.Stop(isSilent ? 0 : FadeTime);
            return;
        }
        if (isSilent || wanted.Length == 0 || sounds.Prepare(wanted) is not { } clip) return;
        voice = sounds.Mixer.Play(clip, sounds.Mixer.Music, volume, loop: true);
        (playing, isFading) = (wanted, false);
    }
}
