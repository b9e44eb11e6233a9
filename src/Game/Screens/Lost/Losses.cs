using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>What a player loses by giving up a level. Other rooms add theirs.</summary>
public sealed class Losses
{
    readonly List<Func<Box?>> warnings = [];

    public static Losses I => Player.Current.Get(() => new Losses());

    /// <param name="warn">Builds the warning, 740 x 330; null when nothing would be lost.</param>
    public void Add(Func<Box?> warn) => warnings.Add(warn);

    public IEnumerable<Box> Warnings => warnings.Select(static warn => warn()).OfType<Box>();
}
