using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Plays one piece of music in a loop. Fades it out before another starts, and later resumes it there. Crossfades between arrangements of
/// the same piece.</summary>
public sealed class MusicPlayer
{
    const float FadeTime = 1;

    /// <summary>Volume while a more important sound plays: 8 decibels lower.</summary>
    const float DuckedVolume = 0.4f;

    /// <summary>Change of the volume per second, relative to full volume.</summary>
    const float FadeInRate = 0.8f, FadeOutRate = 3;

    readonly Sounds sounds;
    readonly Dictionary<string, double> positions = [];
    readonly HashSet<string> loadedPieces = [];
    Voice? voice, previousVoice;
    string playing = "";
    bool isFading;
    string requested = "";
    float volume, fade;
    double duckTime;

    internal MusicPlayer(Sounds sounds) => this.sounds = sounds;

    /// <summary>The player's setting. While it is off, the music is paused.</summary>
    public bool IsOn { get; set; } = true;

    /// <summary>Whether the music is paused for a while, for example by a popup.</summary>
    public bool IsPaused { get; set; }

    /// <summary>Name of the piece that is audible now; empty for silence.</summary>
    public string CurrentPiece => voice is { IsPlaying: true, Paused: false } ? playing : "";

    public void Play(string name, float volume = 1) => (requested, this.volume) = (name, volume);

    /// <summary>Fades out when the game ends.</summary>
    internal void FadeOut() => voice?.Stop(FadeTime);

    /// <summary>Lowers the volume for this many seconds.</summary>
    internal void Duck(double seconds) => duckTime = seconds;

    /// <summary>Adjusts the playing piece and its volume to the requested ones. Called once per frame.</summary>
    internal void Update(float seconds)
    {
        duckTime -= seconds;
        fade = duckTime > 0 ? Math.Max(DuckedVolume, fade - FadeOutRate * seconds) : Math.Min(1, fade + FadeInRate * seconds);
        voice?.Volume = volume * fade;

        var isSilent = !IsOn || IsPaused;
        previousVoice?.Paused = isSilent;
        if (voice is { IsPlaying: true })
        {
            voice.Paused = isSilent;
            if (isFading || playing == requested) return;
            if (!isSilent && Arrangement.GetPiece(playing) == Arrangement.GetPiece(requested)) CrossFade(voice);
            else Fade(voice, isSilent ? 0 : FadeTime);
        }
        else if (!isSilent && requested.Length > 0) Start();
    }

    void Start()
    {
        if (Prepare() is not { } music) return;
        var progress = positions.GetValueOrDefault(Arrangement.GetPiece(requested));
        // A resumed piece fades in; one that starts from its beginning does not.
        fade = progress > 0 ? 0 : 1;
        SetCurrent(sounds.Mixer.Play(music.First, sounds.Mixer.Music, volume * fade, loop: true, from: progress * music.First.Seconds));
    }

    void Fade(Voice voice, float seconds)
    {
        isFading = true;
        positions[Arrangement.GetPiece(playing)] = voice.Progress;
        voice.Stop(seconds);
        // Render the next piece while this one fades.
        if (requested.Length > 0) Prepare();
    }

    /// <summary>Continues until the other arrangement is rendered, then crossfades.</summary>
    void CrossFade(Voice voice)
    {
        if (Prepare() is not { } music) return;
        previousVoice = voice;
        previousVoice.Stop(1 / FadeInRate);
        fade = 0;
        SetCurrent(sounds.Mixer.PlayAlong(previousVoice, music.First, volume: 0));
    }

    void SetCurrent(Voice next)
    {
        (voice, playing, isFading) = (next, requested, false);
        // Keep only the current piece: each takes much memory.
        foreach (var other in loadedPieces) if (other != requested) sounds.Unload(other);
    }

    SoundVariants? Prepare()
    {
        loadedPieces.Add(requested);
        return sounds.Prepare(requested);
    }
}
