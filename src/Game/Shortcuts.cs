using Trillium.App;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium;

/// <summary>What the game can be started for: a word after ./play, as a launcher gives it from the menu of the game's icon.</summary>
static class Shortcuts
{
    /// <summary>The settings that say when a road runs are fetched by then, or it takes too long to be still wanted.</summary>
    const float LongestWait = 10;

    static readonly Dictionary<string, (string Label, Action Open)> all = new(StringComparer.OrdinalIgnoreCase)
    {
        ["report"] = ("\U0001F41E Something is wrong", HelpShiftManager.ShowFAQs),
        ["pass"] = ("\U0001F338 Mission Pass", () => Game.Current.Scope.Run(VisitPass(), "pass")),
    };

    /// <summary>Each word, and what a launcher writes beside it.</summary>
    public static IEnumerable<(string Word, string Label)> Labels => all.Select(each => (each.Key, each.Value.Label));

    public static bool Know(string word) => all.ContainsKey(word);

    /// <summary>Leads there; nowhere for a word that nobody knows.</summary>
    public static void Open(string word) => all.GetValueOrDefault(word).Open?.Invoke();

    /// <summary>What home opens by itself comes first, and so does a level that was left half way.</summary>
    static IEnumerator<Wait> VisitPass()
    {
        yield return Wait.Until(HomePopupSequence.CanOpenPopUp);
        var pass = Features.I.Get<MissionPassGameEvent>();
        var end = Game.Current.Clock.Real + LongestWait;
        yield return Wait.Until(() => HomePopupSequence.CanOpenPopUp() && (pass.Config is not null || Game.Current.Clock.Real > end));
        pass.Visit();
    }
}
