using Trillium.App;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Opens what players are asked and told about each other, one of each kind at a time, and covers the game while the cloud is
/// asked.</summary>
public static class SocialPopUpManager
{
    /// <summary>Nothing that was asked takes longer.</summary>
    public const float LongestWait = 35;

    const float TellsFor = 1;

    /// <summary>Opens it in the place of another of its kind. What was waited for is over by then.</summary>
    public static T ShowPopUp<T>(T popUp, Action? yes = null, Action? no = null) where T : SocialPopUp
    {
        HideLoading();
        HidePopUp<T>();
        popUp.SetAction(yes, no);
        return StateManager.I.Open(popUp);
    }

    public static void HidePopUp<T>() where T : SocialPopUp
    {
        foreach (var popUp in StateManager.I.ShowingPopups.OfType<T>().ToArray()) popUp.Close();
    }

    public static void HideAllPopUp() => HidePopUp<SocialPopUp>();

    /// <summary>Covers the game until <see cref="HideLoading"/>, but never for long.</summary>
    public static void ShowLoading(string text = "One moment, please") => RestorePanel.I.Wait(text, LongestWait);

    /// <param name="outcome">Is read for a moment before the game is uncovered: "Success!".</param>
    public static void HideLoading(string outcome = "")
    {
        if (outcome.Length > 0) RestorePanel.I.Hide(outcome, TellsFor);
        else RestorePanel.I.InstantHide();
    }
}
