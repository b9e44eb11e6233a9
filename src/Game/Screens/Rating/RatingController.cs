using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Rates the game where it came from. Who has done so is not asked again.</summary>
public static class RatingController
{
    static readonly Stored<bool> isRated = new("rate", false, Fate.Device);

    /// <summary>Whether there is a place to rate it in; without one nobody is asked.</summary>
    public static bool CanRate => Game.Current.Find<IStorePage>() is { IsThere: true };

    public static bool IsRated() => isRated.Value;
    public static void SetRated() => isRated.Value = true;

    /// <summary>Opens the game's page in the store it came from.</summary>
    public static void Rate()
    {
        GameEventLog.SessionFlag = false;
        Note(Game.Current.Find<IStorePage>()?.Open() == true);
    }

    /// <summary>Has the store ask for a few words, over the game.</summary>
    public static void Review()
    {
        GameEventLog.SessionFlag = false;
        Game.Current.Find<IStorePage>()?.AskForReview(Note);
    }

    static void Note(bool couldRate)
    {
        if (couldRate) SetRated();
        else Hint.Show("No browser was found.");
    }
}
