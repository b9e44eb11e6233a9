using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Plays one piece of music over and over. Another one begins when it has faded away; back again, it goes on where it was left. Into
/// another arrangement of itself a piece crosses without a break.</summary>
public sealed class Jukebox
{
    const float FadeTime = 1;

    /// <summary>Behind a solo the music is 8 decibels softer.</summary>
    const float Aside = 0.4f;

    /// <summary>How much of the whole way from silence to full loudness the music goes in a second, on its way back and on its way down.</summary>
    const float Swelling = 0.8f, Sinking = 3;

    readonly Sounds sounds;
    readonly Dictionary<string, double> left = [];
    readonly HashSet<string> asked = [];
    Voice? voice, former;
    string playing = "";
    bool isFading;
    string wanted = "";
    float volume, presence;
    double solo;

    internal Jukebox(Sounds sounds) => this.sounds = sounds;

    /// <summary>The player's switch. While it is off, music waits where it stands.</summary>
    public bool IsOn { get; set; } = true;

    /// <summary>Set by whoever wants silence for a while.</summary>
    public bool IsPaused { get; set; }

    /// <summary>What is heard now; empty in silence.</summary>
    public string Playing => voice is { IsPlaying: true, Paused: false } ? playing : "";

    public void Play(string name, float volume = 1) => (wanted, this.volume) = (name, volume);

    /// <summary>Fades away with the game to which it belongs.</summary>
    internal void End() => voice?.Stop(FadeTime);

    /// <summary>Leaves the foreground to a solo of this many seconds, and swells again after it.</summary>
    internal void StepBack(double seconds) => solo = seconds;

    /// <summary>Brings what is heard nearer to what is wanted, once a frame.</summary>
    internal void Follow(float seconds)
    {
        solo -= seconds;
        presence = solo > 0 ? Math.Max(Aside, presence - Sinking * seconds) : Math.Min(1, presence + Swelling * seconds);
        voice?.Volume = volume * presence;

        var isSilent = !IsOn || IsPaused;
        former?.Paused = isSilent;
        if (voice is { IsPlaying: true })
        {
            voice.Paused = isSilent;
            if (isFading || playing == wanted) return;
            if (!isSilent && Arrangement.PieceOf(playing) == Arrangement.PieceOf(wanted)) Cross(voice);
            else Fade(voice, isSilent ? 0 : FadeTime);
        }
        else if (!isSilent && wanted.Length > 0) Begin();
    }

    void Begin()
    {
        if (Prepare() is not { } music) return;
        var share = left.GetValueOrDefault(Arrangement.PieceOf(wanted));
        // In the midst of a piece it comes in softly; a piece that begins is heard from its first note.
        presence = share > 0 ? 0 : 1;
        Hear(sounds.Mixer.Play(music.First, sounds.Mixer.Music, volume * presence, loop: true, from: share * music.First.Seconds));
    }

    void Fade(Voice voice, float seconds)
    {
        isFading = true;
        left[Arrangement.PieceOf(playing)] = voice.Share;
        voice.Stop(seconds);
        // It is worked out while the old piece fades.
        if (wanted.Length > 0) Prepare();
    }

    /// <summary>Plays on until the other form is there; then one swells as the other fades.</summary>
    void Cross(Voice voice)
    {
        if (Prepare() is not { } music) return;
        former = voice;
        former.Stop(1 / Swelling);
        presence = 0;
        Hear(sounds.Mixer.PlayAlong(former, music.First, volume: 0));
    }

    void Hear(Voice next)
    {
        (voice, playing, isFading) = (next, wanted, false);
        // Pieces are large, and only one is wanted.
        foreach (var other in asked) if (other != wanted) sounds.Forget(other);
    }

    SoundVariants? Prepare()
    {
        asked.Add(wanted);
        return sounds.Prepare(wanted);
    }
}
