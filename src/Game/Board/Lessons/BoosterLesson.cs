using Trillium.Engine;

namespace Trillium.Board;

/// <summary>Has a new booster used once.</summary>
public sealed class BoosterLesson(BoosterType booster, string text) : Tutorial
{
    protected override IEnumerator<Wait> Steps() => Use(text, booster);
}
