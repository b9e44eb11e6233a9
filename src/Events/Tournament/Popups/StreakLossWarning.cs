using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Warns players who are about to give up a level that their win streak will end: the plant wilts.</summary>
sealed class StreakLossWarning : Row
{
    const float WiltDelay = 0.8f;

    readonly StreakPlants plants;

    /// <param name="bonus">What the player would lose, such as "your medal bonus".</param>
    public StreakLossWarning(int[] pointsByStreak, int winStreak, string bonus)
    {
        (IsVertical, Gap) = (true, 40);
        Children =
        [
            new Box { Size = new(740, 210), Children = [plants = new(pointsByStreak, winStreak) { Anchor = Anchor.Center, Zoom = 1.04f }] },
            new Label($"You will lose {bonus}!", Look.Text with { Size = 44 }) { AutoSize = true },
        ];
    }

    protected override void OnCreate() => Scope.After(WiltDelay, plants.Wilt);
}
