using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>What a player loses by giving up a level: the stars, and whatever other rooms add.</summary>
public sealed class Losses
{
    readonly List<Func<Box?>> warnings = [Stars];

    public static Losses I => Game.Current.Get(() => new Losses());

    /// <param name="warn">Builds the warning, 740 x 330; null when nothing would be lost.</param>
    public void Add(Func<Box?> warn) => warnings.Add(warn);

    public IEnumerable<Box> Warnings => warnings.Select(warn => warn()).OfType<Box>();

    static Box? Stars() => MergeGameAdapter.I.StarCount is > 0 and var stars
        ? new Row
        {
            Upright = true, Gap = 16,
            Children =
            [
                new Row
                {
                    Gap = 16,
                    Children = [new Image("kit/star") { Size = new(150, 150) }, new Label($"{stars}", Look.Title(Look.Honey, 100)) { Hugs = true }],
                },
                new Label("You will lose your collected stars!", Look.Text) { Hugs = true },
            ],
        }
        : null;
}
