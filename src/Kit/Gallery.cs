using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The pictures and film strips that <c>./tool gallery</c> and <c>./tool strip</c> create. A film strip shows several moments of an
/// animation.</summary>
public sealed class Gallery
{
    readonly SortedDictionary<string, Entry> pictures = new(StringComparer.Ordinal);
    readonly SortedDictionary<string, Entry> strips = new(StringComparer.Ordinal);

    /// <summary>A picture, taken after <paramref name="Steps"/>, or a film strip of the following <paramref name="Seconds"/>.</summary>
    /// <param name="Date">Date of the picture; a day without a season by default.</param>
    /// <param name="IsGameScreen">Whether the entry shows a screen of the game, where an ad banner can appear. False for controls alone.</param>
    /// <param name="IsInDeveloperMode">Whether the game runs in developer mode.</param>
    public sealed record Entry(Func<IEnumerator<Wait>> Steps, float Seconds = 0, DateTime? Date = null, bool IsGameScreen = true,
        bool IsInDeveloperMode = false);

    public IReadOnlyDictionary<string, Entry> Pictures => pictures;
    public IReadOnlyDictionary<string, Entry> Strips => strips;

    /// <summary>Adds a picture, which is taken when the steps have ended.</summary>
    public void Add(string name, Func<IEnumerator<Wait>> steps, bool isGameScreen = true, DateTime? date = null) =>
        pictures.Add(name, new(steps, Date: date, IsGameScreen: isGameScreen));

    /// <summary>Adds a picture of something that only appears in developer mode.</summary>
    public void AddInDeveloperMode(string name, Func<IEnumerator<Wait>> steps) => pictures.Add(name, new(steps, IsInDeveloperMode: true));

    /// <summary>Adds a picture of a single node.</summary>
    public void Add(string name, Func<Node> build, float delay = 0.5f) => Add(name, () => Show(build(), delay), isGameScreen: false);

    /// <summary>Adds a film strip. It begins when the steps have ended.</summary>
    public void AddStrip(string name, float seconds, Func<IEnumerator<Wait>> steps, DateTime? date = null) =>
        strips.Add(name, new(steps, seconds, date));

    /// <summary>Adds existing pictures again, taken on another day, for example in a season.</summary>
    public void AddOnDate(DateTime date, string suffix, params string[] names)
    {
        foreach (var name in names) pictures.Add($"{name}-{suffix}", pictures[name] with { Date = date });
    }

    static IEnumerator<Wait> Show(Node node, float delay)
    {
        Game.Current.Root.Add(node);
        yield return Wait.Seconds(delay);
    }
}
