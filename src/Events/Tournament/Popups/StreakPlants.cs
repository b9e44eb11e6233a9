using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A plant that grows with each win in a row, and what a level is worth at each of its steps: the present one glows.</summary>
sealed class StreakPlants : Row
{
    const float WiltTime = 0.5f, Lifted = 10;

    static readonly string[] plants = ["seedling", "bud", "opening", "bloom"];

    readonly Step[] steps;
    readonly int present;

    /// <param name="points">What a level brings after none, one, two other wins.</param>
    public StreakPlants(int[] points, int wins) : base("streak")
    {
        present = Math.Min(wins, points.Length - 1);
        (Gap, Shrinks) = (37, true);
        Children = steps = [.. points.Select((worth, i) => new Step(PlantAt(i, points.Length), worth) { Kind = KindOf(i) })];
    }

    /// <summary>A level was lost: the plant wilts, and all begins anew.</summary>
    public void Wilt()
    {
        steps[present].Plant.TurnTo(75, WiltTime).With(Ease.InQuad);
        steps[present].Plant.LightTo("#B7A27C", WiltTime).Then(() =>
        {
            for (var i = 0; i < steps.Length; i++) steps[i].Kind = i == 0 ? CellKind.Chosen : CellKind.Usual;
            steps[0].Punch(0.12f, 0.4f);
        });
    }

    static string PlantAt(int step, int steps) => plants[step * (plants.Length - 1) / Math.Max(1, steps - 1)];

    CellKind KindOf(int step) => step == present ? CellKind.Chosen : step < present ? CellKind.Done : CellKind.Usual;

    sealed class Step : Box
    {
        readonly Image glow;
        readonly Skin paper;
        readonly Label label;

        public Step(string plant, int worth)
        {
            Size = new(184, 206);
            Children =
            [
                glow = new("effects/glow") { Anchor = Anchor.Fill, Size = new(110, 110), Tint = "#FFC23C" },
                paper = new("kit/cell")
                {
                    Children =
                    [
                        Plant = new($"race/streak-{plant}") { Anchor = Anchor.Center, Pivot = new(0.5f, 0.92f), Y = 36, Size = new(128, 128) },
                        label = new($"x{worth}") { Anchor = Anchor.Bottom, Y = -42 },
                    ],
                },
            ];
        }

        public Image Plant { get; }

        public CellKind Kind
        {
            set
            {
                var isPresent = value == CellKind.Chosen;
                glow.Active = isPresent;
                paper.Picture = Picture.Find(isPresent ? "kit/cell-chosen" : value == CellKind.Done ? "kit/row-leaf" : "kit/cell");
                paper.Y = isPresent ? -Lifted : 0;
                Plant.Alpha = value == CellKind.Usual ? 0.55f : 1;
                label.Style = isPresent ? Look.Title(Look.Honey, 62) : Look.Mark with
                {
                    Size = 48,
                    StrokeWidth = 11,
                    Stroke = value == CellKind.Done ? "#2F8F6B" : "#B08F55",
                };
            }
        }
    }
}
