using Trillium.App;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Opens the popups of the social features, one of each type at a time. Blocks the game during cloud requests.</summary>
public static class SocialPopUpManager
{
    /// <summary>In seconds. Longer than cloud requests usually take.</summary>
    public const float MaxLoadingTime = 35;

    const float OutcomeTime = 1;

    /// <summary>Opens a popup. Closes an open one of the same type, and hides the loading screen.</summary>
    public static T ShowPopUp<T>(T popUp, Action? onYes = null, Action? onNo = null) where T : SocialPopUp
    {
        HideLoading();
        HidePopUp<T>();
        popUp.SetAction(onYes, onNo);
        return StateManager.I.Open(popUp);
    }

    public static void HidePopUp<T>() where T : SocialPopUp
    {
        foreach (var popUp in StateManager.I.ShowingPopups.OfType<T>().ToArray()) popUp.Close();
    }

    public static void HideAllPopUp() => HidePopUp<SocialPopUp>();

    /// <summary>Blocks the game until <see cref="HideLoading"/> or a timeout.</summary>
    public static void ShowLoading(string text = "One moment, please") => RestorePanel.I.ShowText(text, MaxLoadingTime);

    /// <param name="outcome">Text shown for a moment before the game continues, such as "Success!"; empty for none.</param>
    public static void HideLoading(string outcome = "")
    {
        if (outcome.Length > 0) RestorePanel.I.Hide(outcome, OutcomeTime);
        else RestorePanel.I.InstantHide();
    }
}
