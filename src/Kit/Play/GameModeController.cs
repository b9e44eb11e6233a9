using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A game mode, such as the normal levels or a mini-game: creates its levels, runs them, and reports wins and losses to
/// <see cref="Gameplay"/>, which does what all modes share.</summary>
public abstract class GameModeController : Node
{
    /// <summary>Reason for a loss in analytics: the dock was full.</summary>
    public const string OutOfBoxes = "out_of_boxes";

    /// <summary>Name of the mode in analytics.</summary>
    public abstract string AnalyticsName { get; }

    /// <summary>Reason for a loss in analytics.</summary>
    public virtual string LossReason => "lost";

    /// <summary>Name of the current level on screens.</summary>
    public virtual string Title => $"LEVEL {Gameplay.I.Level}";

    /// <summary>The <see cref="Place"/> (background scene) of the current level. It determines the animal on the result cards and the
    /// music.</summary>
    public virtual Place Place => Places.I.FindForLevel(Gameplay.I.Level);

    /// <summary>Stars collected in the current level; null for a mode without stars.</summary>
    public virtual int? StarCount => null;

    /// <summary>Whether the player has made a move. Leaving before that costs nothing.</summary>
    public virtual bool HasPlayerActed => true;

    /// <summary>Describes what the player loses by leaving the level now; null for nothing.</summary>
    public virtual string? LeavePenalty => null;

    /// <summary>Whether an animation or a tutorial is running that nothing should interrupt.</summary>
    public virtual bool IsBusy => false;

    /// <summary>Whether the level can be paused now. False while it is being set up and once its end is decided.</summary>
    public virtual bool CanPause => true;

    /// <summary>Whether the lost level was nearly won. The result card then says so.</summary>
    public virtual bool IsNearlyWon => false;

    /// <summary>Whether a lost level can be continued.</summary>
    public virtual bool HasSecondChance => true;

    /// <summary>Whether another level can follow a won one. Otherwise the result card leads to the home screen.</summary>
    public virtual bool HasNextLevel => true;

    /// <summary>Builds the content of the offer to continue a lost level, 740 x 420 units: why the level has stopped, and what the player would
    /// get.</summary>
    public virtual Box BuildSecondChance() => new Label("So close!\nContinue from here?", Look.Text with { Size = 52 }) { Size = new(740, 420) };

    /// <summary>Builds the mode's own progress display for the result card. At most 700 x 390 units; null for none.</summary>
    public virtual Box? BuildProgress(bool isWon) => null;

    /// <summary>Called when the player wants to start or restart a level. The mode can let the player choose something first, such as
    /// boosters.</summary>
    /// <param name="begin">Starts the level. Not called if that is not possible, or if the player cancels.</param>
    public virtual void Enter(Action begin) => begin();

    /// <summary>Called before a level starts. Another screen may still cover it, which leaves time to prepare the pictures of the place.</summary>
    public virtual void Prepare() { }

    /// <summary>Called when the background scene of the level becomes visible.</summary>
    public virtual void Show() { }

    /// <summary>Sets up the level and removes the previous one. Returns false if there is no level to play.</summary>
    public abstract bool Load();

    /// <summary>Restarts a level in which the player has not made a move, with the same tiles. Returns false if the mode cannot do this and must load
    /// another level.</summary>
    public virtual bool TryRestartUnchanged() => false;

    /// <summary>Stops combo timers and clocks until <see cref="UnPause"/> is called.</summary>
    public virtual void Pause() { }

    public virtual void UnPause() { }

    /// <summary>Called when the player has paid to continue a lost level, before <see cref="Revive"/>. Save the payment here.</summary>
    public virtual void OnPaid(int coins) { }

    /// <summary>Continues a lost level.</summary>
    public abstract void Revive();

    /// <summary>Called when the player has earned a booster during the level. The booster is saved already and can be used at once.</summary>
    public virtual void OnBoosterEarned(RewardKind booster) { }

    /// <summary>Called when a level is won. After this call, the next level is the current one.</summary>
    public virtual void OnWon() { }

    /// <summary>Called when a level is lost, and when it is restarted, even after a loss. Not called if <see cref="TryRestartUnchanged"/>
    /// succeeds.</summary>
    public virtual void OnLost() { }

    /// <summary>Called when the level has ended or the player has left it.</summary>
    public virtual void OnEnded() { }

    /// <summary>Called when the player leaves: disables all input, but keeps everything visible.</summary>
    public virtual void Stop() { }

    /// <summary>Clears the board before a restart.</summary>
    public virtual void ClearForRestart() => Stop();

    /// <summary>Called when the level and its place are not visible any more.</summary>
    public abstract void Unload();
}
