using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.SocialScreens;

namespace Trillium.Tools;

/// <summary>Compares the speed of scrolling a long and a short list.</summary>
static class ListBench
{
    const int Rounds = 20, Repetitions = 10, Frames = 40;

    public static IEnumerable<Measure> Run()
    {
        var (few, many) = (CreateNumberScroll(20), CreateNumberScroll(10_000));
        // Alternate between both and take the best rounds: a frame takes microseconds, so other processes would distort the result.
        var rounds = Enumerable.Range(0, Rounds).Select(_ => (Few: few(), Many: many())).ToArray();
        var ranking = CreateScroll(CreateRanking, 50);
        yield return Measure.AtMost("list: ms for a frame of a full ranking",
            Enumerable.Range(0, Rounds).Min(_ => ranking()) * 1000 / (2 * Repetitions * Frames), 4);
        yield return Measure.AtLeast("list: % of its frames drawn within 17 ms", MeasureFramesInTime(), 99);
        yield return Measure.AtMost("list: time for a frame with 10 000 rows / with 20",
            rounds.Min(round => round.Many) / rounds.Min(round => round.Few), 1.3);
    }

    /// <summary>Creates a list of a hundred players, as on the ranking page.</summary>
    static ListView<RankingRow> CreateRanking() => new(() => new PlayerRow("Level", _ => { }))
    {
        Y = 900, Size = new(1000, 843), IsRanking = true, IsPinned = row => row.Place == 100,
        Items = [.. Enumerable.Range(1, 100).Select(place => new RankingRow(place, new($"{place}", $"Player {place}", 500 - place)))],
    };

    /// <summary>Scrolls the full ranking in a window. Returns the percentage of frames that an idle machine would draw within 17 ms.</summary>
    static double MeasureFramesInTime()
    {
        using var window = new Window("Trillium") { IsFrameRateLimited = false };
        var (game, painter) = (new Game(), new Painter());
        game.Root.Add(new Canvas
        {
            Children = [new Image("ranking/lawn") { Anchor = Anchor.Fill, Size = default, IsOpaque = true }, CreateRanking()],
        });
        List<double> frames = [];
        var input = new InputSimulator(game, (seconds, signals) =>
        {
            var (main, all) = (ProcessorTime.OfThread, ProcessorTime.OfProcess);
            window.Begin(painter);
            game.Step(seconds, signals, painter);
            window.End();
            frames.Add(ProcessorTime.OfFrames(ProcessorTime.OfThread - main, ProcessorTime.OfProcess - all).TotalMilliseconds);
        });
        // Wait until texts and flags have been rendered, which happens only once.
        while (!window.IsArtReady || frames.Count < Frames) input.Wait();
        input.Drag(new(540, 1200), new(540, 700), Frames);
        frames.Clear();
        for (var round = 0; round < 2 * Repetitions; round++) input.Drag(new(540, 1200), new(540, 600), Frames);
        return 100.0 * frames.Count(time => time <= 17) / frames.Count;
    }

    static Func<double> CreateNumberScroll(int count) => CreateScroll(
        () => new ListView<int>(() => new TextRow()) { Y = 900, Size = new(600, 800), Items = [.. Enumerable.Range(0, count)] }, count / 2);

    /// <summary>Returns a function that scrolls the list and returns the seconds it took.</summary>
    static Func<double> CreateScroll<T>(Func<ListView<T>> createList, int middle)
    {
        var game = new Game();
        var list = createList();
        game.Root.Add(new Canvas { Children = [list] });
        var input = new InputSimulator(game);
        input.Wait();
        list.Center(middle);
        return () =>
        {
            var watch = Stopwatch.StartNew();
            for (var round = 0; round < Repetitions; round++)
            {
                input.Drag(new(540, 700), new(540, 1100), Frames);
                input.Drag(new(540, 1100), new(540, 700), Frames);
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
            // Adjacent rows have different heights.
            Size = new(500, 80 + number % 5 * 10);
        }
    }
}
