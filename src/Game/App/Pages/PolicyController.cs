namespace Trillium.App;

public static class PolicyController
{
    /// <summary>What the game knows of its player, and what it does with it.</summary>
    public static void ShowPolicy() => TextPage.Open("Privacy", "privacy");
}
