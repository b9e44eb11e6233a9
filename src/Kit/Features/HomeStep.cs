using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Something that the home screen opens by itself when it is due.</summary>
/// <param name="Moment">Its place in the order of a visit.</param>
/// <param name="Open">Starts it and answers the steps that last until it is over, so that nothing overtakes it; null when it is not due.</param>
public sealed record HomeStep(HomeMoment Moment, Func<IEnumerator<Wait>?> Open)
{
    /// <summary>A step that opens a popup while <paramref name="isDue"/> holds.</summary>
    public static HomeStep Of(HomeMoment moment, Func<bool> isDue, string popUp) =>
        new(moment, () => isDue() && StateManager.I.LoadPopup(popUp) is { } opened ? UntilClosed(opened) : null);

    public static IEnumerator<Wait> UntilClosed(PopUp popUp)
    {
        yield return popUp.Closed;
    }
}
