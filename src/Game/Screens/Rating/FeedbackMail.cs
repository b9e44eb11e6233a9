using System.Runtime.InteropServices;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Screens;

/// <summary>What a player writes to those who make the game. It leaves as a draft in the mail program, where the player sees all of it.</summary>
static class FeedbackMail
{
    public static bool HasReader => FirebaseRemoteConfigMgr.SupportAddress.Contains('@');

    /// <summary>False where nothing writes mail.</summary>
    public static bool Draft(string text)
    {
        GameEventLog.SessionFlag = false;
        var body = $"""
            {text}




            App name: Trillium
            Version: {typeof(FeedbackMail).Assembly.GetName().Version}
            Language: {SystemRegion.Locale}
            Model: {RuntimeInformation.OSArchitecture}
            System version: {RuntimeInformation.OSDescription}
            User ID: {LoginManager.CurrentUser?.Id}
            Current Level: {GameData.GetCurrentLevel() + 1}
            """;
        // Nothing in the address may pass for another part of the link.
        var reader = Uri.EscapeDataString(FirebaseRemoteConfigMgr.SupportAddress).Replace("%40", "@");
        var link = $"mailto:{reader}?subject={Uri.EscapeDataString("Trillium - Feedback")}&body={Uri.EscapeDataString(body)}";
        return Game.Current.Find<IBrowser>() is { } browser && browser.Open(link);
    }
}
