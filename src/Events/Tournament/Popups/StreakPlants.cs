using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Shows the win streak as a plant that grows in several steps, each with the points for a won level.</summary>
sealed class StreakPlants : Row
{
    const float WiltTime = 0.5f, CurrentStepLift = 10;

    static readonly string[] stages = ["seedling", "bud", "opening", "bloom"];

    readonly Step[] steps;
    readonly int currentStep;

    /// <param name="pointsByStreak">Points for a won level after 0, 1, 2... wins in a row.</param>
    public StreakPlants(int[] pointsByStreak, int winStreak) : base("streak")
    {
        currentStep = Math.Min(winStreak, pointsByStreak.Length - 1);
        (Gap, ShrinksToFit) = (37, true);
        Children = steps = [.. pointsByStreak.Select((value, i) => new Step(GetStage(i, pointsByStreak.Length), value) { Kind = GetKind(i) })];
    }

    /// <summary>Shows that a lost level ends the streak.</summary>
    public void Wilt()
    {
        steps[currentStep].Plant.TurnTo(75, WiltTime).With(Ease.InQuad);
        steps[currentStep].Plant.LightTo("#B7A27C", WiltTime).Then(() =>
        {
            for (var i = 0; i < steps.Length; i++) steps[i].Kind = i == 0 ? CellKind.Highlighted : CellKind.Default;
            steps[0].Punch(0.12f, 0.4f);
        });
    }

    static string GetStage(int step, int stepCount) => stages[step * (stages.Length - 1) / Math.Max(1, stepCount - 1)];

    CellKind GetKind(int step) => step == currentStep ? CellKind.Highlighted : step < currentStep ? CellKind.Done : CellKind.Default;

    sealed class Step : Box
    {
        readonly Image glow;
        readonly Skin background;
        readonly Label label;

        public Step(string stage, int points)
        {
            Size = new(184, 206);
            Children =
            [
                glow = new("effects/glow") { Anchor = Anchor.Fill, Size = new(110, 110), Tint = "#FFC23C" },
                background = new("kit/cell")
                {
                    Children =
                    [
                        Plant = new($"race/streak-{stage}") { Anchor = Anchor.Center, Pivot = new(0.5f, 0.92f), Y = 36, Size = new(128, 128) },
                        label = new($"x{points}") { Anchor = Anchor.Bottom, Y = -42 },
                    ],
                },
            ];
        }

        public Image Plant { get; }

        public CellKind Kind
        {
            set
            {
                var isCurrent = value == CellKind.Highlighted;
                glow.Active = isCurrent;
                background.Picture = Picture.Find(isCurrent ? "kit/cell-chosen" : value == CellKind.Done ? "kit/row-leaf" : "kit/cell");
                background.Y = isCurrent ? -CurrentStepLift : 0;
                Plant.Alpha = value == CellKind.Default ? 0.55f : 1;
                label.Style = isCurrent ? Look.Title(Look.Honey, 62) : Look.OutlinedText with
                {
                    Size = 48,
                    StrokeWidth = 11,
                    Stroke = value == CellKind.Done ? "#2F8F6B" : "#B08F55",
                };
            }
        }
    }
}
