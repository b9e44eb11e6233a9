using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The situations of which the workbench takes pictures and film strips. Each stands beside the screen it shows and brings the
/// running game there.</summary>
public sealed class Gallery
{
    readonly SortedDictionary<string, Moment> pictures = new(StringComparer.Ordinal);
    readonly SortedDictionary<string, Moment> strips = new(StringComparer.Ordinal);

    /// <summary>Where the steps lead to, and how long what happens then is worth looking at.</summary>
    /// <param name="Day">On which it takes place; any day without a season unless told.</param>
    /// <param name="IsInGame">Whether it takes place in the running game, or is a thing alone.</param>
    /// <param name="IsDeveloper">Whether the game was started for those who test it.</param>
    public sealed record Moment(Func<IEnumerator<Wait>> Steps, float Seconds = 0, DateTime? Day = null, bool IsInGame = true,
        bool IsDeveloper = false);

    public IReadOnlyDictionary<string, Moment> Pictures => pictures;
    public IReadOnlyDictionary<string, Moment> Strips => strips;

    /// <summary>When the steps end, the picture is taken.</summary>
    public void Add(string name, Func<IEnumerator<Wait>> steps, bool isInGame = true, DateTime? day = null) =>
        pictures.Add(name, new(steps, Day: day, IsInGame: isInGame));

    /// <summary>Something that only testers see.</summary>
    public void AddForTesters(string name, Func<IEnumerator<Wait>> steps) => pictures.Add(name, new(steps, IsDeveloper: true));

    /// <summary>One that is there as soon as it is built.</summary>
    public void Add(string name, Func<Node> build, float settle = 0.5f) =>
        Add(name, () => Show(build(), settle), isInGame: false);

    /// <summary>A film strip of what happens in the seconds after the steps have ended.</summary>
    public void AddStrip(string name, float seconds, Func<IEnumerator<Wait>> steps, DateTime? day = null) =>
        strips.Add(name, new(steps, seconds, day));

    /// <summary>The same picture on a day on which it looks different.</summary>
    public void AddOnDay(DateTime day, string suffix, params string[] names)
    {
        foreach (var name in names) pictures.Add($"{name}-{suffix}", pictures[name] with { Day = day });
    }

    static IEnumerator<Wait> Show(Node thing, float settle)
    {
        Game.Current.Root.Add(thing);
        yield return Wait.Seconds(settle);
    }
}
