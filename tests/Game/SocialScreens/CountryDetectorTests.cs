using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;
using Trillium.SocialScreens;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class CountryDetectorTests
{
    sealed class Atlas : IWeb
    {
        public void Get(string address, Action<string?> answer) => Game.Current.Post(() => answer("""{ "countryCode": "VN" }"""));
        public void Post(string address, string json, string credential, Action<string?> answer) => Game.Current.Post(() => answer(null));
    }

    [Fact]
    public void A_first_account_waits_for_the_settings_that_name_who_knows_its_country()
    {
        using var fresh = new FreshGame();
        fresh.Game.Register<IWeb>(new Atlas());
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["IP_API_Address"] = "https://example.com", ["IP_API_Key"] = "key" });
        AutoLogin.Start();
        fresh.Hand.Wait(2);
        Assert.Equal("", SocialAccountData.UserCountry);
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Hand.Wait(1);
        Assert.Equal("VN", SocialAccountData.UserCountry);
    }
}
