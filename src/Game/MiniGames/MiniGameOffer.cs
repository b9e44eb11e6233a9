using System.Globalization;
using Trillium.App;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.MiniGames;

/// <summary>When the player is invited to a small game, to which, and what can be won there. The setting "MiniGame" says so in one line:
/// "12|4|50|0" is from level 12 on, every fourth level, for 50 coins, the first game of all. Several games take turns.</summary>
public sealed record MiniGameOffer(int StartAtLevel, int LevelDistance, int RewardCoin, IReadOnlyList<int> Games)
{
    /// <summary>The level, counted from 0, on which the last one was played.</summary>
    static readonly Stored<int> lastLevelPlayed = new("lastLevelMiniGamePlayed", -1, Fate.Account);

    /// <summary>The invitation that holds now; null for none.</summary>
    public static MiniGamePath? Current => Setting is { } offer && offer.IsDue ? offer.Next : null;

    /// <summary>Coins for who wins.</summary>
    public static int Prize => Setting?.RewardCoin ?? 0;

    /// <summary>Null where nobody set it.</summary>
    static MiniGameOffer? Setting
    {
        get
        {
            var (read, text) = (Game.Current.Get(() => new Reading()), FirebaseRemoteConfigMgr.MiniGame);
            if (text != read.Text) (read.Text, read.Offer) = (text, Parse(text));
            return read.Offer;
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

    /// <summary>The next invitation comes some levels later.</summary>
    public static void OnPlayed() => lastLevelPlayed.Value = GameData.GetCurrentLevel();

    /// <summary>Null for a text that is none.</summary>
    public static MiniGameOffer? Parse(string text)
    {
        if (text.Length == 0) return null;
        var parts = text.Split('|');
        if (parts.Length > 3 && Number(parts[0]) is > 0 and var start && Number(parts[1]) is > 0 and var distance && Number(parts[2]) is { } reward
            && parts[3].Split(',').Select(Number).ToArray() is var games && games.All(game => game >= 0))
            return new(start, distance, Math.Max(0, reward), [.. games.OfType<int>()]);
        Log.Error("MiniGame parse failed: " + text);
        return null;

        static int? Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
    }

    /// <summary>The setting as it was read last.</summary>
    sealed class Reading
    {
        public string Text = "";
        public MiniGameOffer? Offer;
    }
}
