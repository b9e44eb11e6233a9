namespace Trillium.Engine;

/// <summary>A picture in parts that move: it plays named acts. Its parts are all that stands below it, called by their names. It has two
/// tracks, so that a second act, looping say, may play over the first.</summary>
public class Puppet(string name = "") : Box(name)
{
    readonly Dictionary<string, Part> parts = [];
    readonly Track[] tracks = [new(), new()];

    internal sealed class Part(Visual visual)
    {
        public readonly Visual Visual = visual;
        public readonly Pose Rest = Pose.Of(visual);
        public Pose Pose;
    }

    sealed class Track
    {
        public Act? Act;
        /// <summary>What the act moves, looked up when it is first shown.</summary>
        public Part?[]? Moved;
        public float Time;
        public bool Loops;
    }

    public IReadOnlyList<Act> Acts { get; init; } = [];

    /// <summary>Pictures that its parts wear, by the skin's name: what shows "icons/gift-red#lid" then shows that part of the other file.</summary>
    public IReadOnlyDictionary<string, string> Skins { get; init; } = new Dictionary<string, string>();

    /// <summary>How fast its acts run; 0 stops them where they are.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>An act that does not loop has ended; told its name.</summary>
    public event Action<string>? Finished;

    /// <summary>Plays an act from its start, or from a time within it, in place of the one on that track.
    /// Answers its length; one that it does not know does nothing and has none.</summary>
    public float Play(string act, bool loops = false, int track = 0, float from = 0)
    {
        var found = Acts.FirstOrDefault(known => known.Name == act);
        if (found is null) Log.Warn($"{Name} has no act \"{act}\"");
        (tracks[track].Act, tracks[track].Moved, tracks[track].Time, tracks[track].Loops) = (found, null, from, loops);
        Show();
        return found?.Length ?? 0;
    }

    public bool IsPlaying(int track = 0) => tracks[track].Act is not null;

    /// <summary>Ends what plays; the parts stay as they stand.</summary>
    public void Stop()
    {
        foreach (var track in tracks) track.Act = null;
    }

    public void Stop(int track) => tracks[track].Act = null;

    /// <summary>Ends what plays and puts all parts back to how they were built.</summary>
    public void Rest()
    {
        Stop();
        foreach (var part in parts.Values) part.Rest.Put(part.Visual);
    }

    /// <summary>A name that it does not know changes nothing.</summary>
    public void Wear(string skin)
    {
        if (!Skins.TryGetValue(skin, out var picture)) return;
        foreach (var image in FindAll<Image>())
            if (image.Picture.Name.IndexOf('#') is >= 0 and var mark) image.Picture = Picture.Find(picture + image.Picture.Name[mark..]);
    }

    protected override void OnFrame()
    {
        var seconds = Game.Clock.Delta * Speed;
        if (seconds == 0 || !Array.Exists(tracks, track => track.Act is not null)) return;
        foreach (var track in tracks) track.Time += seconds;
        Show();
        foreach (var track in tracks)
        {
            if (track.Act is not { } act || track.Time < act.Length) continue;
            if (track.Loops) track.Time %= act.Length;
            else
            {
                track.Act = null;
                Finished?.Invoke(act.Name);
            }
        }
    }

    void Show()
    {
        if (parts.Count == 0)
            foreach (var visual in FindAll<Visual>())
                if (visual != this) parts.TryAdd(visual.Name, new(visual));
        if (parts.Count == 0) return;

        foreach (var part in parts.Values) part.Pose = part.Rest;
        foreach (var track in tracks)
            if (track.Act is { } act) act.Apply(MathF.Min(track.Time, act.Length), track.Moved ??= act.PartsOf(parts));
        foreach (var part in parts.Values) part.Pose.Put(part.Visual);
    }
}
