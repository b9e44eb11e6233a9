using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A popup or animation that the home screen starts by itself when it is due.</summary>
/// <param name="Kind">Determines the order of the steps and how often each may run.</param>
/// <param name="Open">Starts the step. Returns a coroutine that ends when the step is over, or null if the step is not due.</param>
public sealed record HomeStep(HomeStepKind Kind, Func<IEnumerator<Wait>?> Open)
{
    /// <summary>Creates a step that opens a popup if <paramref name="isDue"/> returns true.</summary>
    public static HomeStep ForPopUp(HomeStepKind kind, Func<bool> isDue, string popUpName) =>
        new(kind, () => isDue() && StateManager.I.LoadPopup(popUpName) is { } opened ? WaitUntilClosed(opened) : null);

    public static IEnumerator<Wait> WaitUntilClosed(PopUp popUp)
    {
        yield return popUp.Closed;
    }
}
