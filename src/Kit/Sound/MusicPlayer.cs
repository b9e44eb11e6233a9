using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Plays one piece of music at a time, in a loop. A piece that is played again resumes where it stopped.</summary>
public sealed class MusicPlayer
{
    const float StopFadeTime = 1;

    /// <summary>Factor for the volume while a more important sound plays.</summary>
    const float DuckedVolume = 0.4f;

    /// <summary>Change of the volume per second, relative to full volume.</summary>
    const float RiseRate = 0.8f, DuckRate = 3;

    readonly Sounds sounds;
    readonly Dictionary<string, double> progressByPiece = [];
    /// <summary>Includes pieces that are still being rendered or were released.</summary>
    readonly HashSet<string> preparedPieces = [];
    Voice? voice, previousVoice;
    string playingPiece = "";
    bool isFadingOut;
    string requestedPiece = "";
    float volume, fadeFactor;
    double duckTimeLeft;

    internal MusicPlayer(Sounds sounds) => this.sounds = sounds;

    /// <summary>Whether music is switched on in the settings.</summary>
    public bool IsOn { get; set; } = true;

    /// <summary>Whether an open popup pauses the music.</summary>
    public bool IsPaused { get; set; }

    /// <summary>Name of the piece that is playing; empty if there is none or the music is off or paused.</summary>
    public string CurrentPiece => voice is { IsPlaying: true, Paused: false } ? playingPiece : "";

    public void Play(string name, float volume = 1) => (requestedPiece, this.volume) = (name, volume);

    /// <summary>Call this only after the last <see cref="Update"/>, which would start the music again.</summary>
    internal void FadeOut() => voice?.Stop(StopFadeTime);

    /// <summary>Lowers the volume for this many seconds.</summary>
    internal void Duck(double seconds) => duckTimeLeft = seconds;

    /// <summary>Changes the playing piece and its volume to the requested ones. Called once per frame.</summary>
    internal void Update(float seconds)
    {
        duckTimeLeft -= seconds;
        fadeFactor = duckTimeLeft > 0 ? Math.Max(DuckedVolume, fadeFactor - DuckRate * seconds) : Math.Min(1, fadeFactor + RiseRate * seconds);
        voice?.Volume = volume * fadeFactor;

        var isSilent = !IsOn || IsPaused;
        previousVoice?.Paused = isSilent;
        if (voice is { IsPlaying: true })
        {
            voice.Paused = isSilent;
            if (isFadingOut || playingPiece == requestedPiece) return;
            if (!isSilent && Arrangement.GetPieceName(playingPiece) == Arrangement.GetPieceName(requestedPiece)) CrossFade(voice);
            else StopCurrent(voice, isSilent ? 0 : StopFadeTime);
        }
        else if (!isSilent && requestedPiece.Length > 0) Start();
    }

    void Start()
    {
        if (Prepare() is not { } music) return;
        var progress = progressByPiece.GetValueOrDefault(Arrangement.GetPieceName(requestedPiece));
        // A resumed piece fades in; one that starts from its beginning does not.
        fadeFactor = progress > 0 ? 0 : 1;
        SetCurrent(sounds.Mixer.Play(music.First, sounds.Mixer.Music, volume * fadeFactor, loop: true, startSeconds: progress * music.First.Seconds));
    }

    void StopCurrent(Voice voice, float fadeSeconds)
    {
        isFadingOut = true;
        progressByPiece[Arrangement.GetPieceName(playingPiece)] = voice.Progress;
        voice.Stop(fadeSeconds);
        // Render the next piece while this one fades.
        if (requestedPiece.Length > 0) Prepare();
    }

    /// <summary>Crossfades to another arrangement of the same piece, once it is rendered.</summary>
    void CrossFade(Voice voice)
    {
        if (Prepare() is not { } music) return;
        previousVoice = voice;
        previousVoice.Stop(1 / RiseRate);
        fadeFactor = 0;
        SetCurrent(sounds.Mixer.PlayAlong(previousVoice, music.First, volume: 0));
    }

    void SetCurrent(Voice next)
    {
        (voice, playingPiece, isFadingOut) = (next, requestedPiece, false);
        // Release all other pieces: each takes much memory.
        foreach (var piece in preparedPieces) if (piece != requestedPiece) sounds.Unload(piece);
    }

    SoundVariants? Prepare()
    {
        preparedPieces.Add(requestedPiece);
        return sounds.Prepare(requestedPiece);
    }
}
