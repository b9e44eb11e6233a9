using System.Globalization;
using Trillium.Engine;

namespace Trillium.Ports;

// Despite the name, the settings come from local files.
public static partial class FirebaseRemoteConfigMgr
{
    const NumberStyles NumberStyle = NumberStyles.Float | NumberStyles.AllowThousands;

    // Ads. Level numbers are those shown to the player.
    /// <summary>Whether there are any ads, including the videos that players watch for a reward.</summary>
    public static bool HasAds => GetFlag("HasAds", true);
    public static string AdNetworkKey => GetText("AdNetworkKey");
    /// <summary>Key for the service that reports how ads behave, see IAdQuality.</summary>
    public static string AdQualityKey => GetText("AdQualityKey");
    /// <summary>Additional ad units, and how ads are loaded, as JSON.</summary>
    public static string MultipleAdUnits => GetText("MultipleAdUnits");
    /// <summary>Level from which full-screen ads (interstitials, "inters") can be shown between two screens, and audio ads in levels.</summary>
    public static int LevelStartShowInter => GetInt("LevelStartShowInter", 10);
    /// <summary>Level from which a full-screen ad can interrupt a level, if <see cref="HasAdBreaks"/> is true.</summary>
    public static int LevelStartShowAdBreak => GetInt("LevelStartShowAdBreak", -1) is >= 0 and var level ? level : LevelStartShowInter;
    /// <summary>Whether full-screen ads can interrupt a level.</summary>
    public static bool HasAdBreaks => GetInt("LevelStartShowAdBreak", -1) >= 0;
    /// <summary>Level from which a full-screen ad can be shown when the player returns to the game, for example after minimizing it.</summary>
    public static int LevelStartShowSplashAd => GetInt("LevelStartShowSplashAd", -1) is >= 0 and var level ? level : LevelStartShowInter;
    /// <summary>Minimum number of seconds after a full-screen ad or rewarded video before the next full-screen ad. Ad breaks during levels use
    /// <see cref="MinSecondsBeforeAdBreak"/> instead.</summary>
    public static float MinSecondsBetweenInterstitials => GetInt("TimeBetween2IntersGeneral", 30);
    /// <summary>Minimum number of seconds after a full-screen ad or rewarded video before an ad can interrupt a level.</summary>
    public static float MinSecondsBeforeAdBreak => GetInt("TimeBetween2IntersGameplay", 120);
    /// <summary>Number of levels that the player has to win after an ad before another ad can follow the summary of a won level.</summary>
    public static int MinWinsBetweenInterstitials => GetPositiveInt("WinsBetweenInters", 3);
    /// <summary>Whether a full-screen ad can be shown when the player returns to the game.</summary>
    public static bool EnableSplashAd => GetFlag("EnableSplashAd", true);
    /// <summary>Whether a full-screen ad can be shown when the player starts a level on the home screen.</summary>
    public static bool HasInterstitialBeforeLevel => GetFlag("ShowInterPlay", false);
    /// <summary>Whether a full-screen ad can be shown at the end of a level, before its result.</summary>
    public static bool InterEndLevel => GetFlag("InterEndLevel", false);
    /// <summary>Whether audio ads are played in levels, from which level on, and the minimum seconds between two of them, as JSON. There are none
    /// before <see cref="LevelStartShowInter"/>.</summary>
    public static string AudioAdSettings => GetText("AudioAdSettings", """{"enable":false,"start_level":10,"pacing":120}""");

    // Continues, coins and the free store.
    /// <summary>Price in coins for continuing a lost level. Each payment in the same attempt raises the price by half of this setting.</summary>
    public static int ContinuePrice => GetPositiveInt("CoinToContinue", 900);
    /// <summary>How often per day the player can continue a lost level by watching a video. 0 disables this.</summary>
    public static int MaxContinueVideosPerDay => GetInt("OptionLimitContinueVideo", 100);
    /// <summary>Coins for watching a video in the shop, unless <see cref="InAppPurchaseValues"/> defines other rewards for it.</summary>
    public static int ShopGetFreeCoin => GetPositiveInt("ShopGetFreeCoin", 100);
    /// <summary>Coins for watching a video after a lost level.</summary>
    public static int ContinueGetFreeCoin => GetPositiveInt("ContinueGetFreeCoin", 100);

    /// <summary>Coins added to the piggy bank for a won level.</summary>
    public static int PiggyCoinsPerLevel => GetPositiveInt("PiggyCoinsPerLevel", 500);

    /// <summary>Maximum number of coins in the piggy bank.</summary>
    public static int PiggyCapacity => GetPositiveInt("PiggyCapacity", 6000);
    /// <summary>The piggy bank can be bought when it contains at least this many coins.</summary>
    public static int MinPiggyCoinsToBuy => GetPositiveInt("PiggyBuyableFrom", 3000);

    /// <summary>Number of products that a player can take from the free store in a day. 0 closes the store.</summary>
    public static int FreeProductsPerDay => Math.Max(0, GetInt("ThingsPerDay", 1));

    /// <summary>Whether the store ever sells anything. If not, hide the features that only sell something.</summary>
    public static bool HasStore => FreeProductsPerDay > 0;

    // Levels and board.
    /// <summary>Address of newer levels; empty for those that come with the game.</summary>
    public static string LevelCollection => GetText("LevelCollection");
    /// <summary>Rules for the practice games on the 3D table, as JSON; empty for the built-in rules.</summary>
    public static string CustomLevel => GetText("CustomLevel");
    /// <summary>Rules that add kinds of tiles to the player's current level after several wins in a row, as JSON.</summary>
    public static string WinStreak => GetText("WinStreak");
    /// <summary>Rules that remove kinds of tiles from the player's current level after several losses in a row, as JSON.</summary>
    public static string LoseStreak => GetText("LoseStreak");
    /// <summary>Whether continuing a lost level returns tiles to the board and shuffles it, instead of placing them next to the dock.</summary>
    public static bool LogicContinue => GetFlag("LogicContinue", false);
    /// <summary>Whether the dock (the slots for collected tiles) is above the board instead of below it.</summary>
    public static bool TrayPosition => GetFlag("TrayPosition", false);

    /// <summary>Whether the rows of a board are slightly further apart.</summary>
    public static bool IsNewTile => GetInt("Tile", 0) == 1;

    /// <summary>Whether covered tiles are shown without darkening.</summary>
    public static bool DisableOverlayDarkTile => GetInt("DarkTile", 1) == 0;

    /// <summary>Whether the popup that offers to continue a lost level can also offer the piggy bank.</summary>
    public static bool PiggyBanner => GetFlag("PiggyBanner", true);

    // Offers and events.
    /// <summary>End and kind of an offer in the shop, such as "12/31/2026 18:00:00,winter". Replaces the current season's offer until that
    /// time.</summary>
    public static string EventOffer => GetText("EventOffer");
    /// <summary>Seasons with special art and music, as JSON; empty for the built-in ones. A change takes effect at the second start after
    /// it.</summary>
    public static string SpecialTheme => GetText("SpecialTheme");
    /// <summary>A feast such as Christmas, as JSON: which one, when, and from which level. At other times the built-in calendar
    /// applies.</summary>
    public static string SpecialWeek => GetText("SpecialWeek");
    /// <summary>When mini games are offered, which ones, and their prize; empty for none.</summary>
    public static string MiniGame => GetText("MiniGame");

    // Names of settings that other parts of the game read and parse themselves.
    public const string DailyReward = "DailyReward";
    /// <summary>Name of the setting that lists the shop entries for each group of players.</summary>
    public const string BundleLocation = "BundleLocation";
    /// <summary>Name of the setting that defines the contents of packs in the shop.</summary>
    public const string InAppPurchaseValues = "InAppPurchaseValues";

    /// <summary>Name of the setting that lists the live events. Each entry names another setting, which describes the event.</summary>
    public const string GameEvent = "GameEvent";

    // Online services, ratings and updates.
    /// <summary>Name of the setting with the address of the cloud server.</summary>
    public const string CloudAddressSetting = "CloudAddress";

    /// <summary>Whether leaderboards, teams and saving the player's progress in the cloud are available.</summary>
    public static bool SocialServices => GetFlag("SocialServices", true);
    /// <summary>Level from which the leaderboards are available.</summary>
    public static int LeaderboardUnlockLevel => GetInt("LeaderboardEnable", 5);
    /// <summary>Whether the game asks for stars itself, and opens the store page only if there are five. Requires a
    /// <see cref="SupportAddress"/>.</summary>
    public static bool FakeRating => GetFlag("FakeRating", false);

    /// <summary>Email address for support; empty for none.</summary>
    public static string SupportAddress => GetValidText("SupportAddress", text => text.Contains('@'), "no email address");

    /// <summary>URL of the community. Its button in the settings is hidden if this is empty.</summary>
    public static string CommunityUrl => GetUrl("CommunityPage");

    /// <summary>URL of the game's page in the store. Without it, the game does not ask for a rating.</summary>
    public static string StorePageUrl => GetUrl("StorePage");
    /// <summary>The newest version of the game in the store, such as "1.2"; empty if it is unknown.</summary>
    public static string LatestVersion => GetValidText("LatestVersion", text => Version.TryParse(text, out _), "no version such as \"1.2\"");
    /// <summary>Whether the game asks the player to install a newer version: 0 never, 1 the player can decline, 2 the player has to accept.</summary>
    public static int UpdateMode => GetInt("ForceUpdate", 0);
    /// <summary>Whether the game is blocked while there is no network.</summary>
    public static bool ForceInternetToPlay => GetFlag("ForceInternetToPlay", false);

    // Tracking.
    /// <summary>Address of a web service that returns the player's IP address and country.</summary>
    public static string IPApiAddress => GetText("IP_API_Address");
    public static string IPApiKey => GetText("IP_API_Key");
    /// <summary>Address of a web service that exchanges the player's email address for an advertising token.</summary>
    public static string UID2Endpoint => GetText("UID2Endpoint");

    /// <summary>Comma-separated texts such as "privaterelay". No advertising token is requested for email addresses that contain one of
    /// them.</summary>
    public static string BlacklistedEmailDomains => GetText("BlacklistedEmailDomains", "privaterelay");
    public static string AttributionKey => GetText("AttributionKey");
    public static string AttributionAppId => GetText("AttributionAppId");

    /// <summary>Comma-separated names of events that are also reported to the attribution service.</summary>
    public static string AttributionEvents => GetText("LimitedEvents");
    /// <summary>Hours after the installation in which the event "client_ad_revenue" is sent to the attribution service.</summary>
    public static float ClientAdRevenueHours => GetFloat("appsflyer_client_ad_revenue_timeframe", 24);
    /// <summary>Ad revenue in US dollars. An event is sent once if the player reaches it within <see cref="ClientAdRevenueHours"/>.</summary>
    public static float ClientAdRevenueThreshold => GetFloat("appsflyer_client_ad_revenue_threshold", 50);

    /// <summary>An event is reported when the number of won levels reaches one of these. Empty for the built-in numbers.</summary>
    public static int[] GetMileStoneLevels => ParseLevelDependentEvent(GetText("LevelDependentEvents"));

    /// <summary>Parses a list such as "[10, 20, 30]" and skips invalid levels.</summary>
    public static int[] ParseLevelDependentEvent(string text)
    {
        var levels = new List<int>();
        var parts = text.Trim().TrimStart('[').TrimEnd(']').Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        foreach (var part in parts)
        {
            if (int.TryParse(part, CultureInfo.InvariantCulture, out var level) && level > 0) levels.Add(level);
            else WarnIgnored("LevelDependentEvents", $"\"{part}\" is not a level number");
        }
        return [.. levels];
    }

    static string GetText(string key, string fallback = "")
    {
        State.KnownKeys.Add(key);
        return Game.Current.Find<IRemoteConfiguration>()?.Get(key) ?? fallback;
    }

    /// <summary>Returns an empty text if the value is not valid.</summary>
    static string GetValidText(string key, Func<string, bool> isValid, string error)
    {
        var text = GetText(key);
        if (text.Length == 0 || isValid(text)) return text;
        WarnIgnored(key, $"\"{text}\" is {error}");
        return "";
    }

    static string GetUrl(string key) => GetValidText(key,
        text => Uri.TryCreate(text, UriKind.Absolute, out var url) && url.Scheme is "https" or "http" or "mailto",
        "no web address such as https://example.com");

    /// <summary>Reads a boolean setting. Accepts numbers, too: 0 is false.</summary>
    static bool GetFlag(string key, bool fallback)
    {
        var text = GetText(key);
        if (bool.TryParse(text, out var flag)) return flag;
        if (double.TryParse(text, CultureInfo.InvariantCulture, out var number)) return number != 0;
        if (text.Length > 0) WarnIgnored(key, $"\"{text}\" is neither true nor false");
        return fallback;
    }

    static float GetFloat(string key, float fallback) => (float)GetNumber(key, fallback, float.MaxValue);

    /// <summary>Accepts no decimal point: in many countries, 1.000 is a thousand.</summary>
    static int GetInt(string key, int fallback) => (int)GetNumber(key, fallback, int.MaxValue, NumberStyle & ~NumberStyles.AllowDecimalPoint);

    static int GetPositiveInt(string key, int fallback)
    {
        if (GetInt(key, fallback) is > 0 and var number) return number;
        WarnIgnored(key, $"{GetText(key)} is not above 0");
        return fallback;
    }

    static double GetNumber(string key, double fallback, double max, NumberStyles styles = NumberStyle)
    {
        var text = GetText(key);
        if (double.TryParse(text, styles, CultureInfo.InvariantCulture, out var number) && Math.Abs(number) <= max) return number;
        var expected = styles == NumberStyle ? "number" : "whole number";
        if (text.Length > 0) WarnIgnored(key, $"\"{text}\" is not a {expected}, or is too large");
        return fallback;
    }
}
