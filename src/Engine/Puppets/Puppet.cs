namespace Trillium.Engine;

/// <summary>A picture whose parts can be animated: the visuals that it contains when it first plays an animation. Can play two animations at the same
/// time, each on its own track.</summary>
public class Puppet(string name = "") : Box(name)
{
    readonly Dictionary<string, Part> parts = [];
    readonly Track[] tracks = [new(), new()];

    internal sealed class Part(Visual visual)
    {
        public readonly Visual Visual = visual;
        public readonly Pose RestPose = Pose.Of(visual);
        public Pose Pose;
    }

    sealed class Track
    {
        public AnimationClip? Clip;
        /// <summary>The parts that the clip moves. Null until the clip is first shown.</summary>
        public Part?[]? Parts;
        public float Time;
        public bool Loops;
    }

    public IReadOnlyList<AnimationClip> Animations { get; init; } = [];

    /// <summary>The picture file of each skin, by the skin's name. With the file "icons/gift-green", a part that shows "icons/gift-red#lid" changes
    /// to "icons/gift-green#lid".</summary>
    public IReadOnlyDictionary<string, string> Skins { get; init; } = new Dictionary<string, string>();

    /// <summary>Playback speed. 0 pauses.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Raised with the name of an animation that has played to its end. Not raised for loops.</summary>
    public event Action<string>? Finished;

    /// <summary>Plays an animation on a track. Returns its length in seconds, or 0 if no animation has this name.</summary>
    public float Play(string name, bool loops = false, int track = 0, float startSeconds = 0)
    {
        var found = Animations.FirstOrDefault(clip => clip.Name == name);
        if (found is null) Log.Warn($"{Name} has no animation \"{name}\"");
        (tracks[track].Clip, tracks[track].Parts, tracks[track].Time, tracks[track].Loops) = (found, null, startSeconds, loops);
        ApplyPose();
        return found?.Length ?? 0;
    }

    /// <summary>Checks only this track, by default the first.</summary>
    public bool IsPlaying(int track = 0) => tracks[track].Clip is not null;

    /// <summary>Stops all tracks. The parts keep their current pose.</summary>
    public void Stop()
    {
        foreach (var track in tracks) track.Clip = null;
    }

    public void Stop(int track) => tracks[track].Clip = null;

    /// <summary>Stops all tracks and restores the original pose.</summary>
    public void Reset()
    {
        Stop();
        foreach (var part in parts.Values) part.RestPose.ApplyTo(part.Visual);
    }

    /// <summary>Changes the pictures of its parts to those of a skin. Unknown names are ignored.</summary>
    public void SetSkin(string skin)
    {
        if (!Skins.TryGetValue(skin, out var file)) return;
        foreach (var image in FindAll<Image>())
            if (image.Picture.Name.IndexOf('#') is >= 0 and var separator) image.Picture = Picture.Find(file + image.Picture.Name[separator..]);
    }

    protected override void OnFrame()
    {
        var seconds = Game.Clock.Delta * Speed;
        if (seconds == 0 || !Array.Exists(tracks, track => track.Clip is not null)) return;
        foreach (var track in tracks) track.Time += seconds;
        ApplyPose();
        foreach (var track in tracks)
        {
            if (track.Clip is not { } clip || track.Time < clip.Length) continue;
            if (track.Loops) track.Time %= clip.Length;
            else
            {
                track.Clip = null;
                Finished?.Invoke(clip.Name);
            }
        }
    }

    void ApplyPose()
    {
        if (parts.Count == 0)
            foreach (var visual in FindAll<Visual>())
                if (visual != this) parts.TryAdd(visual.Name, new(visual));
        if (parts.Count == 0) return;

        foreach (var part in parts.Values) part.Pose = part.RestPose;
        foreach (var track in tracks)
            if (track.Clip is { } clip) clip.Apply(MathF.Min(track.Time, clip.Length), track.Parts ??= clip.FindParts(parts));
        foreach (var part in parts.Values) part.Pose.ApplyTo(part.Visual);
    }
}
