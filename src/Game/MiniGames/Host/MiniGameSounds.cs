using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.MiniGames;

/// <summary>Plays the sounds of a mini game. Repeating sounds stop when the player leaves the game.</summary>
public sealed class MiniGameSounds
{
    const float FadeTime = 0.3f;

    readonly Dictionary<string, Voice?> loops = [];

    public void Play(string name, float volume = 1) => Sounds.I.Play(name, volume);

    /// <summary>Plays a sound repeatedly until it is stopped. Does nothing if it is already playing.</summary>
    public void PlayLoop(string name, float volume = 1)
    {
        if (!loops.ContainsKey(name)) loops.Add(name, Sounds.I.Play(name, volume, loop: true));
    }

    public void StopLoop(string name)
    {
        if (loops.Remove(name, out var voice)) voice?.Stop(FadeTime);
    }

    internal void StopLoops()
    {
        foreach (var name in loops.Keys.ToArray()) StopLoop(name);
    }
}
