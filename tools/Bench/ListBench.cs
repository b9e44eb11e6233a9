using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tools;

/// <summary>What a long list costs over a short one while it is pulled to and fro.</summary>
static class ListBench
{
    const int Rounds = 20, Turns = 10, Frames = 40;

    public static IEnumerable<Measure> Run()
    {
        var (few, many) = (List(20), List(10_000));
        // In turn, and of each the best round: a frame takes microseconds, and whatever else the machine does would weigh more.
        var rounds = Enumerable.Range(0, Rounds).Select(_ => (Few: few(), Many: many())).ToArray();
        yield return Measure.AtMost("list: a frame of 10 000 rows against 20", rounds.Min(round => round.Many) / rounds.Min(round => round.Few), 1.3);
    }

    /// <summary>Builds a list; what it gives back pulls it and tells how long that took.</summary>
    static Func<double> List(int count)
    {
        var game = new Game();
        var list = new ListView<int>(() => new TextRow()) { Y = 900, Size = new(600, 800), Items = [.. Enumerable.Range(0, count)] };
        game.Root.Add(new Canvas { Children = [list] });
        var hand = new Hand(game);
        hand.Wait();
        list.Center(count / 2);
        return () =>
        {
            var watch = Stopwatch.StartNew();
            for (var turn = 0; turn < Turns; turn++)
            {
                hand.Drag(new(540, 700), new(540, 1100), Frames);
                hand.Drag(new(540, 1100), new(540, 700), Frames);
            }
            return watch.Elapsed.TotalSeconds;
        };
    }

    sealed class TextRow : ListRow<int>
    {
        readonly Label label = new() { Anchor = Anchor.Fill };

        public TextRow() => Children = [new Skin("kit/row"), label];

        protected override void Show(int number)
        {
            label.Text = $"{number % 10}";
            // No two neighbours are of one height.
            Size = new(500, 80 + number % 5 * 10);
        }
    }
}
