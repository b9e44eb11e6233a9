using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class CountryDetectorTests
{
    sealed class FakeGeolocationService : IWebClient
    {
        public void Get(string address, Action<string?> callback) => Game.Current.Post(() => callback("""{ "countryCode": "VN" }"""));
        public void Post(string address, string json, string credential, Action<string?> callback) => Game.Current.Post(() => callback(null));
    }

    [Fact]
    public void Country_of_a_new_account_is_detected_once_the_settings_are_fetched()
    {
        using var fresh = new FreshGame();
        fresh.Game.Register<IWebClient>(new FakeGeolocationService());
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["IP_API_Address"] = "https://example.com", ["IP_API_Key"] = "key" });
        AutoLogin.Start();
        fresh.Input.Wait(2);
        Assert.Equal("", SocialAccountData.UserCountry);
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait(1);
        Assert.Equal("VN", SocialAccountData.UserCountry);
    }
}
