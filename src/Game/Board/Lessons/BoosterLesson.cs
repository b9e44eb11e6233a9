using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Lets the player use a new booster once.</summary>
public sealed class BoosterLesson(BoosterType booster, string text) : Tutorial
{
    protected override IEnumerator<Wait> Steps() => AskForBooster(text, booster);
}
