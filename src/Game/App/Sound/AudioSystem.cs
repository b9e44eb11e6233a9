using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>The game's sounds and its one piece of music, by name. The player's switches decide what is heard of them.</summary>
public static class AudioSystem
{
    /// <summary>Null for a name that nobody knows.</summary>
    public static Voice? PlayEffect(string sound, float volume = 1) => Sounds.I.Play(sound, volume);

    /// <summary>Goes on until the voice is stopped.</summary>
    public static Voice? PlayEffectLoop(string sound, float volume = 1) => Sounds.I.Play(sound, volume, loop: true);

    public static void PlayMusic(string music, float volume) => Sounds.I.Music.Play(music, volume);
    public static void StopMusic() => Sounds.I.Music.Stop();
    public static void PauseMusic() => Sounds.I.Music.IsPaused = true;
    public static void ResumeMusic() => Sounds.I.Music.IsPaused = false;

    /// <summary>Takes over the player's switches; called whenever one is turned.</summary>
    internal static void FollowSwitches()
    {
        Sounds.I.Mixer.Effects.Muted = !GameData.GetIsSound();
        Sounds.I.Music.IsOn = GameData.GetIsMusic();
    }
}
