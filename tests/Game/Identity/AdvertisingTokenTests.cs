using Trillium.Engine;
using Trillium.Identity;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class AdvertisingTokenTests
{
    const string ValidAnswer = """{ "success": true, "data": { "advertising_token": "for ads" } }""";

    [Theory]
    [InlineData("ada@example.org", ValidAnswer, "for ads")]
    [InlineData("ada@privaterelay.example.org", ValidAnswer, null)]
    [InlineData("", ValidAnswer, null)]
    [InlineData("ada@example.org", """{ "success": false, "data": { "advertising_token": "for ads" } }""", null)]
    [InlineData("ada@example.org", "<html>Too many requests</html>", null)]
    [InlineData("ada@example.org", null, null)]
    [InlineData("ada@example.org", ValidAnswer, null, true)]
    public void Ads_receive_only_the_advertising_token_issued_by_the_service(string email, string? answer, string? expected,
        bool isConsentRefused = false)
    {
        using var fresh = new FreshGame();
        var ads = new ScriptedAdNetwork();
        fresh.Game.Register<IAdNetwork>(ads);
        fresh.Game.Register<IWebClient>(new TokenService(answer));
        fresh.Game.Register<IRemoteConfiguration>(new TokenService(answer));
        if (isConsentRefused) fresh.Game.Get<IConsent>().Choose(false);
        fresh.Game.Get<ICloud>().Accounts.SignInAnonymously(_ => UID2Controller.GenerateToken(email));
        fresh.Input.Wait(1);
        Assert.Equal(expected, ads.Parameters.GetValueOrDefault("uid2_token"));
    }

    /// <summary>Answers requests with a credential. Also provides the setting with its own address.</summary>
    sealed class TokenService(string? answer) : IWebClient, IRemoteConfiguration
    {
        const string Address = "https://tokens.example.org";

        public void Get(string address, Action<string?> callback) => callback(null);
        public void Post(string address, string json, string credential, Action<string?> callback) =>
            callback(address == Address && credential.Length > 0 ? answer : null);

        public void Fetch(Action<bool> fetched) => Game.Current.Post(() => fetched(true));
        public string? Get(string key) => key == "UID2Endpoint" ? Address : null;
    }
}
