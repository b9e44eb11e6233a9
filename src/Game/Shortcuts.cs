using Trillium.App;

namespace Trillium;

/// <summary>What the game can be started for: a word after ./play, as a launcher gives it from the menu of the game's icon.</summary>
static class Shortcuts
{
    static readonly Dictionary<string, Action> all = new(StringComparer.OrdinalIgnoreCase)
    {
        // Something is wrong, and the player looks for help.
        ["report"] = HelpShiftManager.ShowFAQs,
    };

    public static bool Know(string word) => all.ContainsKey(word);

    /// <summary>Leads there; nowhere for a word that nobody knows.</summary>
    public static void Open(string word) => all.GetValueOrDefault(word)?.Invoke();
}
