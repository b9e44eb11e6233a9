using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.SocialScreens;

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
        var ranking = Ranking();
        yield return Measure.AtMost("list: a frame of a full ranking, in ms",
            Enumerable.Range(0, Rounds).Min(_ => ranking()) * 1000 / (2 * Turns * Frames), 4);
        yield return Measure.AtMost("list: a frame of 10 000 rows against 20", rounds.Min(round => round.Many) / rounds.Min(round => round.Few), 1.3);
    }

    /// <summary>A hundred players, as their page shows them.</summary>
    static Func<double> Ranking() => Build(() => new ListView<RankingRow>(() => new PlayerRow("Level", _ => { }))
    {
        Y = 900, Size = new(1000, 843), IsRanking = true, IsPinned = row => row.Place == 100,
        Items = [.. Enumerable.Range(1, 100).Select(place => new RankingRow(place, new($"{place}", $"Player {place}", 500 - place)))],
    }, 50);

    static Func<double> List(int count) => Build(
        () => new ListView<int>(() => new TextRow()) { Y = 900, Size = new(600, 800), Items = [.. Enumerable.Range(0, count)] }, count / 2);

    /// <summary>What it gives back pulls the list and tells how long that took.</summary>
    static Func<double> Build<T>(Func<ListView<T>> build, int middle)
    {
        var game = new Game();
        var list = build();
        game.Root.Add(new Canvas { Children = [list] });
        var hand = new Hand(game);
        hand.Wait();
        list.Center(middle);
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
