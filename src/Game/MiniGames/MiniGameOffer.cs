using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.MiniGames;

/// <summary>Defines when which mini game is offered, and its prize. The setting "MiniGame" contains it as text: "12|4|50|0" means from level 12 on,
/// every fourth level, for 50 coins, the game with index 0. Several games alternate.</summary>
public sealed record MiniGameOffer(int StartAtLevel, int LevelDistance, int RewardCoin, IReadOnlyList<int> Games)
{
    /// <summary>The level at which the last game was played, counted from 0.</summary>
    static readonly Stored<int> lastLevelPlayed = new("lastLevelMiniGamePlayed", -1, StorageScope.Account);

    /// <summary>The game that is offered now; null for none.</summary>
    public static MiniGamePath? Current => Setting is { } offer && offer.IsDue ? offer.Next : null;

    /// <summary>Coins for a win.</summary>
    public static int Prize => Setting?.RewardCoin ?? 0;

    /// <summary>Null if the setting is missing or invalid.</summary>
    static MiniGameOffer? Setting
    {
        get
        {
            var (cache, text) = (Game.Current.Get(() => new ParsedSetting()), FirebaseRemoteConfigMgr.MiniGame);
            if (text != cache.Text) (cache.Text, cache.Offer) = (text, Parse(text));
            return cache.Offer;
        }
    }

    bool IsDue
    {
        get
        {
            var (level, last) = (GameData.GetCurrentLevel(), lastLevelPlayed.Value);
            return level + 1 >= StartAtLevel && (last < 0 || Math.Abs(level - last) >= LevelDistance);
        }
    }

    MiniGamePath? Next
    {
        get
        {
            var game = Games[(GameData.GetCurrentLevel() + 1 - StartAtLevel) / LevelDistance % Games.Count];
            return MiniGameManager.I.MiniGamePaths.ElementAtOrDefault(game);
        }
    }

    /// <summary>Postpones the next offer by some levels.</summary>
    public static void OnPlayed() => lastLevelPlayed.Value = GameData.GetCurrentLevel();

    /// <summary>Returns null if the text is empty or invalid.</summary>
    public static MiniGameOffer? Parse(string text)
    {
        if (text.Length == 0) return null;
        var parts = text.Split('|');
        if (parts.Length > 3 && ParseNumber(parts[0]) is > 0 and var start && ParseNumber(parts[1]) is > 0 and var distance
            && ParseNumber(parts[2]) is { } reward
            && parts[3].Split(',').Select(ParseNumber).ToArray() is var games && games.All(game => game >= 0))
            return new(start, distance, Math.Max(0, reward), [.. games.OfType<int>()]);
        Log.Error("MiniGame parse failed: " + text);
        return null;

        static int? ParseNumber(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
    }

    /// <summary>Caches the parsed setting.</summary>
    sealed class ParsedSetting
    {
        public string Text = "";
        public MiniGameOffer? Offer;
    }
}
