using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The lesson on a new booster: the player uses it once, free of charge.</summary>
public sealed class BoosterLesson(BoosterType booster, string text) : Tutorial
{
    protected override IEnumerator<Wait> RunSteps() => AskForBooster(text, booster);
}
