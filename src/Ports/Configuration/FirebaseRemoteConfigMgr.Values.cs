using System.Globalization;
using Trillium.Engine;

namespace Trillium.Ports;

public static partial class FirebaseRemoteConfigMgr
{
    // Ads. Levels are counted as the player sees them.
    /// <summary>Whether there are any at all: films, postcards and the banner.</summary>
    public static bool HasAds => Flag("HasAds", true);
    public static string AdNetworkKey => Text("AdNetworkKey");
    public static string AdQualityKey => Text("AdQualityKey");
    public static string MultipleAdUnits => Text("MultipleAdUnits");
    public static int LevelStartShowInter => Whole("LevelStartShowInter", 10);
    public static int LevelStartShowAdBreak => Whole("LevelStartShowAdBreak", -1) is >= 0 and var level ? level : LevelStartShowInter;
    /// <summary>Whether a break may come in the middle of a level: only where the settings name a level for it.</summary>
    public static bool HasAdBreaks => Whole("LevelStartShowAdBreak", -1) >= 0;
    public static int LevelStartShowSplashAd => Whole("LevelStartShowSplashAd", -1) is >= 0 and var level ? level : LevelStartShowInter;
    public static float TimeBetween2IntersGeneral => Whole("TimeBetween2IntersGeneral", 30);
    public static float TimeBetween2IntersGameplay => Whole("TimeBetween2IntersGameplay", 120);
    /// <summary>A break comes after so many won levels.</summary>
    public static int WinsBetweenInters => Positive("WinsBetweenInters", 3);
    public static bool EnableSplashAd => Flag("EnableSplashAd", true);
    public static bool ShowInterPlay => Flag("ShowInterPlay", false);
    public static bool InterEndLevel => Flag("InterEndLevel", false);
    public static string AudioAdSettings => Text("AudioAdSettings", """{"enable":false,"start_level":10,"pacing":120}""");

    // Coins.
    public static int CoinToContinue => Positive("CoinToContinue", 900);
    public static int OptionLimitContinueVideo => Whole("OptionLimitContinueVideo", 100);
    public static int ShopGetFreeCoin => Positive("ShopGetFreeCoin", 100);
    public static int ContinueGetFreeCoin => Positive("ContinueGetFreeCoin", 100);

    /// <summary>What a won level puts into the piggy bank.</summary>
    public static int PiggyCoinsPerLevel => Positive("PiggyCoinsPerLevel", 500);

    /// <summary>How many coins the piggy bank holds, and from how many on it can be had.</summary>
    public static int PiggyCapacity => Positive("PiggyCapacity", 6000);
    public static int PiggyBuyableFrom => Positive("PiggyBuyableFrom", 3000);

    /// <summary>How many things a player may take from the gardener's cart in a day, whatever they are. At 0 the cart does not come.</summary>
    public static int ThingsPerDay => Math.Max(0, Whole("ThingsPerDay", 1));

    // Levels and board.
    public static string LevelCollection => Text("LevelCollection");
    public static string CustomLevel => Text("CustomLevel");
    public static string WinStreak => Text("WinStreak");
    public static string LoseStreak => Text("LoseStreak");
    public static bool LogicContinue => Flag("LogicContinue", false);
    public static bool TrayPosition => Flag("TrayPosition", false);

    /// <summary>At 1 the rows of a board lie a little further apart.</summary>
    public static bool IsNewTile => Whole("Tile", 0) == 1;

    /// <summary>At 0 tiles that lie below others keep their full light.</summary>
    public static bool DisableOverlayDarkTile => Whole("DarkTile", 1) == 0;

    /// <summary>Whether a lost level offers the piggy bank.</summary>
    public static bool PiggyBanner => Flag("PiggyBanner", true);

    // Offers and events, as JSON; empty means there is none.
    public static string EventOffer => Text("EventOffer");
    public static string SpecialTheme => Text("SpecialTheme");
    public static string SpecialWeek => Text("SpecialWeek");
    public static string MiniGame => Text("MiniGame");

    // Names of the settings that their rooms read as records of their own.
    public const string DailyReward = "DailyReward";
    public const string BundleLocation = "BundleLocation";
    public const string InAppPurchaseValues = "InAppPurchaseValues";

    /// <summary>Lists the live events, each with the name of the setting that holds its own values: "MissionPass",
    /// "WeeklyChallenge", "StarRace".</summary>
    public const string GameEvent = "GameEvent";

    // Everything around the game.
    /// <summary>Where the cloud is that players of many machines share. It is read at the start, before all others.</summary>
    public const string CloudAddress = "CloudAddress";

    public static bool SocialServices => Flag("SocialServices", true);
    public static int LeaderboardEnable => Whole("LeaderboardEnable", 5);
    public static bool FakeRating => Flag("FakeRating", false);

    /// <summary>Where players can write to.</summary>
    public static string SupportAddress => Text("SupportAddress");

    /// <summary>Where players of the game meet; its button stands in the settings as soon as there is an address.</summary>
    public static string CommunityPage => Text("CommunityPage");

    /// <summary>The game's page in the shop it came from, and the newest version there. Without a page nobody is asked for a rating.</summary>
    public static string StorePage => Text("StorePage");
    public static string LatestVersion => Text("LatestVersion");
    public static int ForceUpdate => Whole("ForceUpdate", 0);
    public static bool ForceInternetToPlay => Flag("ForceInternetToPlay", false);

    // Nothing reads these. They are kept because configurations name them.
    public static bool UseAPS => Flag("UseAPS", false);
    public static bool UseAPSVideo => Flag("UseAPSVideo", false);
    public static bool UseAPSRv => Flag("UseAPSRv", false);
    public static string SpecialLevel => Text("SpecialLevel");
    public static string ExtraBoxCondition => Text("ExtraBoxCondition");
    public static int TutorialDrag => Whole("TutorialDrag", 0);
    public static string MatchPass => Text("MatchPass");
    public static string StarTournament => Text("StarTournament");

    // Tracking. Without their keys the services outside this machine are left alone.
    public static string IPApiAddress => Text("IP_API_Address");
    public static string IPApiKey => Text("IP_API_Key");
    public static string UID2Endpoint => Text("UID2Endpoint");

    /// <summary>Parts of addresses that only hide the true one, with commas between.</summary>
    public static string BlacklistedEmailDomains => Text("BlacklistedEmailDomains", "privaterelay");
    public static string AttributionKey => Text("AttributionKey");
    public static string AttributionAppId => Text("AttributionAppId");

    /// <summary>Names of events, with commas between, that the attribution is told, too.</summary>
    public static string LimitedEvents => Text("LimitedEvents");
    public static float ClientAdRevenueTimeframe => Number("appsflyer_client_ad_revenue_timeframe", 24);
    public static float ClientAdRevenueThreshold => Number("appsflyer_client_ad_revenue_threshold", 50);

    /// <summary>Won levels that are reported when a player reaches them.</summary>
    public static int[] GetMileStoneLevels => ParseLevelDependentEvent(Text("LevelDependentEvents"));

    /// <summary>Reads "[10, 20, 30]" and leaves out what is no level.</summary>
    public static int[] ParseLevelDependentEvent(string text)
    {
        var levels = new List<int>();
        var parts = text.Trim().TrimStart('[').TrimEnd(']').Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        foreach (var part in parts)
        {
            if (int.TryParse(part, CultureInfo.InvariantCulture, out var level) && level > 0) levels.Add(level);
            else Log.Warn($"LevelDependentEvents: \"{part}\" is no level");
        }
        return [.. levels];
    }

    static string Text(string key, string otherwise = "") => Game.Current.Find<IRemoteConfiguration>()?.Get(key) ?? otherwise;

    /// <summary>A number counts, too: 0 is no.</summary>
    static bool Flag(string key, bool otherwise)
    {
        var text = Text(key);
        if (bool.TryParse(text, out var flag)) return flag;
        if (double.TryParse(text, CultureInfo.InvariantCulture, out var number)) return number != 0;
        if (text.Length > 0) LeaveOut(key, $"\"{text}\" is neither true nor false");
        return otherwise;
    }

    static float Number(string key, float otherwise) => (float)Amount(key, otherwise, float.MaxValue);

    static int Whole(string key, int otherwise) => (int)Amount(key, otherwise, int.MaxValue);

    static int Positive(string key, int otherwise)
    {
        if (Whole(key, otherwise) is > 0 and var number) return number;
        LeaveOut(key, $"{Text(key)} is not above 0");
        return otherwise;
    }

    static double Amount(string key, double otherwise, double most)
    {
        var text = Text(key);
        if (double.TryParse(text, CultureInfo.InvariantCulture, out var number) && Math.Abs(number) <= most) return number;
        if (text.Length > 0) LeaveOut(key, $"\"{text}\" is no such number");
        return otherwise;
    }
}
