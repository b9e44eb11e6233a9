using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>What is booked and told when a level ends, and how a lost one goes on.</summary>
public sealed partial class MergeGameAdapter
{
    /// <summary>A level was won; it is still the player's current one.</summary>
    public event Action<int>? LevelCompleted;

    /// <summary>A level was won and is booked: what follows may be shown.</summary>
    public event Action? Won;

    /// <summary>The dock is full: a second chance may be offered.</summary>
    public event Action? Lost;

    /// <summary>A level has ended: which, whether it was won, and why not.</summary>
    public event Action<int, bool, string>? LevelEnded;

    /// <summary>The player has paid to go on.</summary>
    public void OnRevive()
    {
        if (game.Level is not { } level) return;
        UnPause();
        game.Background.React(PlaceMood.Calm);
        var isSlotOutBox = !BoardSettings.Current.LogicContinue;
        level.Revive(isSlotOutBox, hasTiles =>
        {
            if (hasTiles && !isSlotOutBox) level.Run(ShuffleAfterRevive(level));
        });
    }

    /// <summary>Everything is booked at once; only what is seen of it takes its time.</summary>
    public void OnWinLevel()
    {
        Pause();
        var level = ShownLevel;
        LevelCompleted?.Invoke(level);
        GameData.IncreaseLevel();
        EndLevel(LevelOutcome.Won);
        CustomLevel.OnWin();
        LevelSave.OnWin();
        Won?.Invoke();
        LevelEnded?.Invoke(level, true, "");
    }

    public void OnFailedLevel()
    {
        Pause();
        Lost?.Invoke();
        LevelEnded?.Invoke(ShownLevel, false, "out_of_boxes");
        CustomLevel.OnLose();
    }

    /// <summary>The player does not want to go on with a lost level.</summary>
    public void GiveUp() => EndLevel(LevelOutcome.Lost);

    void LeaveLevel() => EndLevel(isPlayed ? LevelOutcome.Left : LevelOutcome.Unplayed);

    /// <summary>Tells the features once for each level how it ended; a lost one may still go on until it is given up.</summary>
    void EndLevel(LevelOutcome outcome)
    {
        if (openLevel is not { } level) return;
        openLevel = null;
        Features.I.OnLevelEnd(new(level, outcome, StarCount));
    }

    /// <summary>Tiles that went back to their cells would lie as badly as before. This shuffle costs no booster.</summary>
    static IEnumerator<Wait> ShuffleAfterRevive(LevelController level)
    {
        yield return Wait.RealSeconds(0.25f);
        yield return Wait.Until(() => !level.IsBusy);
        level.Boosters.UsePowerUp(BoosterType.Shuffle);
    }
}
