using Trillium.Engine;
using Trillium.Identity;
using Trillium.Ports;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class AdvertisingTokenTests
{
    const string Given = """{ "success": true, "data": { "advertising_token": "for ads" } }""";

    [Theory]
    [InlineData("ada@example.org", Given, "for ads")]
    [InlineData("ada@privaterelay.example.org", Given, null)]
    [InlineData("", Given, null)]
    [InlineData("ada@example.org", """{ "success": false, "data": { "advertising_token": "for ads" } }""", null)]
    [InlineData("ada@example.org", "<html>Too many requests</html>", null)]
    [InlineData("ada@example.org", null, null)]
    [InlineData("ada@example.org", Given, null, true)]
    public void Ads_know_a_player_only_by_the_token_that_the_service_has_given(string email, string? answer, string? token, bool isRefused = false)
    {
        using var fresh = new FreshGame();
        var ads = new ScriptedNetwork();
        fresh.Game.Register<IAdNetwork>(ads);
        fresh.Game.Register<IWeb>(new TokenService(answer));
        fresh.Game.Register<IRemoteConfiguration>(new TokenService(answer));
        if (isRefused) fresh.Game.Get<IConsent>().Choose(false);
        fresh.Game.Get<ICloud>().Accounts.SignInAnonymously(_ => UID2Controller.GenerateToken(email));
        fresh.Hand.Wait(1);
        Assert.Equal(token, ads.Parameters.GetValueOrDefault("uid2_token"));
    }

    /// <summary>Answers who proves to be a player, and is named in the settings.</summary>
    sealed class TokenService(string? answer) : IWeb, IRemoteConfiguration
    {
        const string Address = "https://tokens.example.org";

        public void Get(string address, Action<string?> told) => told(null);
        public void Post(string address, string json, string credential, Action<string?> told) =>
            told(address == Address && credential.Length > 0 ? answer : null);

        public void Fetch(Action<bool> fetched) => Game.Current.Post(() => fetched(true));
        public string? Get(string key) => key == "UID2Endpoint" ? Address : null;
    }
}
