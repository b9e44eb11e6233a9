using System.Runtime.InteropServices;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Screens;

/// <summary>Opens the player's feedback as a draft in the mail program, which shows them everything that will be sent.</summary>
static class FeedbackMail
{
    public static bool HasRecipient => FirebaseRemoteConfigMgr.SupportAddress.Contains('@');

    /// <summary>Returns false if the draft could not be opened.</summary>
    public static bool OpenDraft(string text)
    {
        GameEventLog.MayShowAdOnReturn = false;
        var body = $"""
            {text}




            App name: Trillium
            Version: {typeof(FeedbackMail).Assembly.GetName().Version}
            Language: {SystemRegion.Locale}
            Model: {RuntimeInformation.OSArchitecture}
            System version: {RuntimeInformation.OSDescription}
            User ID: {LoginManager.CurrentUser?.Id}
            Current Level: {GameData.LevelNumber}
            """;
        // Escaped, so that the address cannot add parameters to the link.
        var recipient = Uri.EscapeDataString(FirebaseRemoteConfigMgr.SupportAddress).Replace("%40", "@");
        var link = $"mailto:{recipient}?subject={Uri.EscapeDataString("Trillium - Feedback")}&body={Uri.EscapeDataString(body)}";
        return Game.Current.Find<IBrowser>() is { } browser && browser.Open(link);
    }
}
