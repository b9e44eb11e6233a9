using System.Text.Json.Nodes;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Identity;

/// <summary>Exchanges the address that a player has told somebody who vouches for them for a token by which ads know them. The settings name
/// the service; by default they name none, and nothing is sent. Neither token is ever logged.</summary>
public static class UID2Controller
{
    public static void GenerateToken(string email)
    {
        var service = FirebaseRemoteConfigMgr.UID2Endpoint;
        if (service.Length == 0 || !IsValidEmail(email) || IConsent.ForbidsNotes) return;
        Game.Current.Get<ICloud>().Accounts.GetIdToken(proof =>
        {
            if (!proof.Succeeded || Game.Current.Find<IWeb>() is not { } web) return;
            web.Post(service, new JsonObject { ["email"] = email }.ToJsonString(), proof.Value, Take);
        });
    }

    /// <summary>Some addresses only hide the true one, which makes them useless here.</summary>
    static bool IsValidEmail(string email) => email.Length > 0
        && !FirebaseRemoteConfigMgr.BlacklistedEmailDomains.Split(',', StringSplitOptions.RemoveEmptyEntries).Any(email.Contains);

    static void Take(string? answer)
    {
        var token = ConfigLoader.Load(answer ?? "", "",
            told => (bool?)told["success"] == true ? (string?)told["data"]?["advertising_token"] ?? "" : "");
        if (token.Length > 0) Game.Current.Find<IAdNetwork>()?.SetParameter("uid2_token", token);
        else Log.Error("There is no advertising token");
    }
}
