using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.MiniGames;

/// <summary>Defines when a mini game is offered, which one, and its prize. In the remote setting "MiniGame", "12|4|50|0" means: from level 12 on, at
/// least four levels after the last game, for 50 coins, the game with index 0. Of several indexes ("0,1"), the player's level determines which one
/// applies.</summary>
public sealed record MiniGameOffer(int StartAtLevel, int LevelDistance, int RewardCoin, IReadOnlyList<int> GameIndexes)
{
    /// <summary>The level on which a mini game was last played or declined, counted from 0; -1 for none.</summary>
    static readonly Stored<int> lastOfferLevel = new("lastLevelMiniGamePlayed", -1, StorageScope.Account);

    /// <summary>The mini game that is offered now; null for none.</summary>
    public static MiniGamePath? Current => ConfiguredOffer is { } offer && offer.IsDue ? offer.GameForLevel : null;

    /// <summary>Number of coins for a win.</summary>
    public static int Prize => ConfiguredOffer?.RewardCoin ?? 0;

    /// <summary>The offer in the settings; null if it is missing or invalid.</summary>
    static MiniGameOffer? ConfiguredOffer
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
            var (currentLevel, lastLevel) = (GameData.GetCurrentLevel(), lastOfferLevel.Value);
            return currentLevel + 1 >= StartAtLevel && (lastLevel < 0 || Math.Abs(currentLevel - lastLevel) >= LevelDistance);
        }
    }

    MiniGamePath? GameForLevel
    {
        get
        {
            var gameIndex = GameIndexes[(GameData.LevelNumber - StartAtLevel) / LevelDistance % GameIndexes.Count];
            return MiniGameManager.I.MiniGamePaths.ElementAtOrDefault(gameIndex);
        }
    }

    /// <summary>Called when the player has played or declined the game: the next one is offered some levels later.</summary>
    public static void OnPlayedOrSkipped() => lastOfferLevel.Value = GameData.GetCurrentLevel();

    /// <summary>Parses the text of the remote setting. Returns null if it is empty or invalid, and logs the reason.</summary>
    public static MiniGameOffer? Parse(string text)
    {
        if (text.Length == 0) return null;
        var parts = text.Split('|');
        if (parts.Length > 3 && ParseNumber(parts[0]) is > 0 and var startLevel && ParseNumber(parts[1]) is > 0 and var distance
            && ParseNumber(parts[2]) is { } reward
            && parts[3].Split(',').Select(ParseNumber).ToArray() is var gameIndexes && gameIndexes.All(gameIndex => gameIndex >= 0))
        {
            var knownIndexes = Enumerable.Range(0, MiniGameManager.I.MiniGamePaths.Count).Select(index => $"{index}");
            foreach (var unknown in gameIndexes.Select(index => $"{index}").Except(knownIndexes))
                ConfigLoader.WarnUnknownName("MiniGame", unknown, knownIndexes);
            return new(startLevel, distance, Math.Max(0, reward), [.. gameIndexes.OfType<int>()]);
        }
        FirebaseRemoteConfigMgr.WarnIgnored("MiniGame", $"\"{text}\" must be written like \"12|4|50|0\": "
            + "the first level, the levels from one game to the next, the coins of the prize, and the index of the game");
        return null;

        static int? ParseNumber(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
    }

    /// <summary>Caches the offer, so that the setting is parsed only when it has changed.</summary>
    sealed class ParsedSetting
    {
        public string Text = "";
        public MiniGameOffer? Offer;
    }
}
