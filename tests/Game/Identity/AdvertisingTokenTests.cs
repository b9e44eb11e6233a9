using Trillium.Engine;
using Trillium.Identity;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class AdvertisingTokenTests
{
    const string ValidResponse = """{ "success": true, "data": { "advertising_token": "for ads" } }""";

    /// <param name="hasConsented">Null if the player has not answered yet.</param>
    [Theory]
    [InlineData("ada@example.org", ValidResponse, "for ads")]
    [InlineData("ada@privaterelay.example.org", ValidResponse, null)]
    [InlineData("Ada@PrivateRelay.example.org", ValidResponse, null)]
    [InlineData("", ValidResponse, null)]
    [InlineData("ada@example.org", """{ "success": false, "data": { "advertising_token": "for ads" } }""", null)]
    [InlineData("ada@example.org", "<html>Too many requests</html>", null)]
    [InlineData("ada@example.org", null, null)]
    [InlineData("ada@example.org", ValidResponse, null, false)]
    [InlineData("ada@example.org", ValidResponse, null, null)]
    public void Ad_network_receives_a_token_unless_consent_email_or_response_forbid_it(string email, string? response, string? expected,
        bool? hasConsented = true)
    {
        using var fresh = new FreshGame();
        var adNetwork = new ScriptedAdNetwork();
        fresh.Game.Register<IAdNetwork>(adNetwork);
        fresh.Game.Register<IWebClient>(new TokenService(response));
        fresh.Game.Register<IRemoteConfiguration>(new TokenService(response));
        if (hasConsented is { } isGranted) fresh.Game.Get<IConsent>().Choose(isGranted);
        fresh.Game.Get<ICloud>().Accounts.SignInAnonymously(_ => UID2Controller.GenerateToken(email));
        fresh.Input.Wait(1);
        Assert.Equal(expected, adNetwork.Parameters.GetValueOrDefault("uid2_token"));
    }

    /// <summary>Simulates the web service that issues advertising tokens. Also provides the settings for it.</summary>
    sealed class TokenService(string? response) : IWebClient, IRemoteConfiguration
    {
        const string Address = "https://tokens.example.org";

        public void Get(string address, Action<string?> callback) => callback(null);
        public void Post(string address, string json, string credential, Action<string?> callback) =>
            callback(address == Address && credential.Length > 0 ? response : null);

        public void Fetch(Action<bool> onFetched) => Game.Current.Post(() => onFetched(true));
        public string? Get(string key) => key switch
        {
            "UID2Endpoint" => Address,
            "BlacklistedEmailDomains" => "forwarding.example.org, privaterelay",
            _ => null,
        };
    }
}
