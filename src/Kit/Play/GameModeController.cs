using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A game mode, such as the normal levels or the games on the 3D table. <see cref="Gameplay"/> does what all modes have in common.</summary>
public abstract class GameModeController : Node
{
    /// <summary>Reason for a loss in analytics: the dock was full.</summary>
    public const string DockFullReason = "out_of_boxes";

    /// <summary>Name of the mode in analytics.</summary>
    public abstract string AnalyticsName { get; }

    /// <summary>Reason for a loss in analytics.</summary>
    public virtual string LossReason => "lost";

    /// <summary>Name of the current level on screens.</summary>
    public virtual string Title => $"LEVEL {NumberLabel.GroupThousands(Gameplay.I.Level)}";

    /// <summary>The place whose animal, flowers and music belong to the current level.</summary>
    public virtual Place Place => Places.I.FindForLevel(Gameplay.I.Level);

    /// <summary>Stars collected in the current level; null for a mode without stars.</summary>
    public virtual int? StarCount => null;

    /// <summary>Whether the player has made a move. Leaving before that does not count as a loss.</summary>
    public virtual bool HasPlayerActed => true;

    /// <summary>Tells the player what they give up by leaving or restarting the level after the first move.</summary>
    public virtual string LeaveWarning => "HOME and RESTART give up this level";

    /// <summary>Whether the level is not ready yet, or an animation or a tutorial is running that nothing should interrupt.</summary>
    public virtual bool IsBusy => false;

    /// <summary>Whether the level can be paused now. False, for example, while it is being set up.</summary>
    public virtual bool CanPause => true;

    /// <summary>Whether the lost level was nearly won.</summary>
    public virtual bool IsNearlyWon => false;

    /// <summary>Whether a lost level can be continued.</summary>
    public virtual bool HasSecondChance => true;

    /// <summary>Whether another level can follow a won one.</summary>
    public virtual bool HasNextLevel => true;

    /// <summary>Builds the content of the offer to continue a lost level, 740 x 420 units.</summary>
    public virtual Box BuildSecondChance() => new Label("So close!\nContinue from here?", Look.Text with { Size = 52 }) { Size = new(740, 420) };

    /// <summary>Builds the mode's own progress display for the result card. At most 700 x 390 units; null for none.</summary>
    public virtual Box? BuildProgress(bool isWon) => null;

    /// <summary>Called when the player wants to start or restart a level. The mode can let the player choose something first, such as
    /// boosters.</summary>
    /// <param name="begin">Starts the level. Do not call this if the player cancels.</param>
    public virtual void Enter(Action begin) => begin();

    /// <summary>Called before a level starts, to prepare its pictures while another screen may still cover it.</summary>
    public virtual void Prepare() { }

    /// <summary>Shows the background of the level.</summary>
    public virtual void ShowBackground() { }

    /// <summary>Sets up the level and removes the previous one. Returns false if there is no level to play.</summary>
    public abstract bool Load();

    /// <summary>Restarts a level with the same tiles, before the player's first move. Returns false if this is not possible.</summary>
    public virtual bool TryRestartUnchanged() => false;

    /// <summary>Stops combo timers and clocks until <see cref="UnPause"/> is called. Popups and pages stop them without this call.</summary>
    public virtual void Pause() { }

    public virtual void UnPause() { }

    /// <summary>Called when the player has paid to continue a lost level, before <see cref="Revive"/>. Save the payment here.</summary>
    public virtual void OnContinuePaid(int coins) { }

    /// <summary>Continues a lost level.</summary>
    public abstract void Revive();

    /// <summary>Called when the player has earned a booster during the level. The booster is already saved.</summary>
    public virtual void OnBoosterEarned(RewardKind booster) { }

    /// <summary>Called when a level is won. The mode must make its next level the current one here.</summary>
    public virtual void OnWon() { }

    /// <summary>Called when a level is lost and when it is restarted. This can happen several times for one level.</summary>
    public virtual void OnLost() { }

    /// <summary>Called once a level is won, given up, left or restarted.</summary>
    public virtual void OnEnded() { }

    /// <summary>Called when the player leaves: ends the level, but keeps it visible.</summary>
    public virtual void Stop() { }

    /// <summary>Called before a restart, to clear the board. By default, calls <see cref="Stop"/>.</summary>
    public virtual void ClearForRestart() => Stop();

    /// <summary>Removes the level and hides its background.</summary>
    public abstract void Unload();
}
