using System.Diagnostics;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.SocialScreens;

namespace Trillium.Tools;

/// <summary>Measures how fast lists scroll, and checks that a long list is not much slower than a short one.</summary>
static class ListBench
{
    const int Rounds = 20, DragPairs = 10, FramesPerDrag = 40;

    public static IEnumerable<Metric> Run()
    {
        var (scrollShortList, scrollLongList) = (CreateNumberScroller(20), CreateNumberScroller(10_000));
        // Alternate between both lists and take the best rounds, because other processes distort such short times.
        var rounds = Enumerable.Range(0, Rounds).Select(_ => (ShortListTime: scrollShortList(), LongListTime: scrollLongList())).ToArray();
        var scrollRanking = CreateScroller(CreateRanking, 50);
        yield return Metric.AtMost("list: ms for a frame of a full ranking",
            Enumerable.Range(0, Rounds).Min(_ => scrollRanking()) * 1000 / (2 * DragPairs * FramesPerDrag), 4);
        yield return Metric.AtLeast("list: % of its frames drawn within 17 ms", MeasureFramesInTime(), 99);
        yield return Metric.AtMost("list: time for a frame with 10 000 rows / with 20",
            rounds.Min(round => round.LongListTime) / rounds.Min(round => round.ShortListTime), 1.3);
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
        List<double> frameTimes = [];
        var input = new InputSimulator(game, (seconds, signals) =>
        {
            var timer = new FrameTimer();
            window.Begin(painter);
            game.Step(seconds, signals, painter);
            window.End();
            frameTimes.Add(timer.Estimate().TotalMilliseconds);
        });
        // Wait until the visible texts and pictures have been rendered.
        while (!window.IsArtReady || frameTimes.Count < FramesPerDrag) input.Wait();
        input.Drag(new(540, 1200), new(540, 700), FramesPerDrag);
        frameTimes.Clear();
        for (var round = 0; round < 2 * DragPairs; round++) input.Drag(new(540, 1200), new(540, 600), FramesPerDrag);
        return 100.0 * frameTimes.Count(time => time <= 17) / frameTimes.Count;
    }

    static Func<double> CreateNumberScroller(int rowCount) => CreateScroller(
        () => new ListView<int>(() => new TextRow()) { Y = 900, Size = new(600, 800), Items = [.. Enumerable.Range(0, rowCount)] }, rowCount / 2);

    /// <summary>Returns a function that scrolls a list back and forth, and returns the seconds that this took.</summary>
    static Func<double> CreateScroller<T>(Func<ListView<T>> createList, int middleRow)
    {
        var game = new Game();
        var list = createList();
        game.Root.Add(new Canvas { Children = [list] });
        var input = new InputSimulator(game);
        input.Wait();
        list.Center(middleRow);
        return () =>
        {
            var watch = Stopwatch.StartNew();
            for (var round = 0; round < DragPairs; round++)
            {
                input.Drag(new(540, 700), new(540, 1100), FramesPerDrag);
                input.Drag(new(540, 1100), new(540, 700), FramesPerDrag);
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
            // Adjacent rows have different heights, so the list must correct the positions of rows while it scrolls.
            Size = new(500, 80 + number % 5 * 10);
        }
    }
}
