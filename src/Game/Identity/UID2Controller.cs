using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Identity;

/// <summary>Exchanges the player's e-mail address for an advertising token, if the settings name a service for that. Never log any token.</summary>
public static class UID2Controller
{
    public static void GenerateToken(string email)
    {
        var endpoint = FirebaseRemoteConfigMgr.UID2Endpoint;
        if (endpoint.Length == 0 || !IsValidEmail(email) || !IConsent.AllowsSending) return;
        Game.Current.Get<ICloud>().Accounts.GetIdToken(idToken =>
        {
            if (!idToken.Succeeded || Game.Current.Find<IWebClient>() is not { } web) return;
            web.Post(endpoint, new JsonObject { ["email"] = email }.ToJsonString(), idToken.Value, OnResponse);
        });
    }

    /// <summary>Excludes known domains that only forward mail, because the service needs the player's real address.</summary>
    static bool IsValidEmail(string email) => email.Length > 0
        && !FirebaseRemoteConfigMgr.BlacklistedEmailDomains.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .Any(domain => email.Contains(domain, StringComparison.OrdinalIgnoreCase));

    static void OnResponse(string? response)
    {
        var token = ConfigLoader.Load(response ?? "", "UID2Endpoint", "",
            json => (bool?)json["success"] == true ? (string?)json["data"]?["advertising_token"] ?? "" : "");
        if (token.Length > 0) Game.Current.Find<IAdNetwork>()?.SetParameter("uid2_token", token);
        else Log.Error("The UID2 service has returned no advertising token");
    }
}
