using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A game mode: creates its levels and lets the player play them. The home screen, the result cards and ads query here what is special about
/// it; the defaults fit most modes. <see cref="Gameplay"/> contains what all modes share. The mode notifies it when a level is won or lost.</summary>
public abstract class GameModeController : Node
{
    /// <summary>Default reason for a loss in analytics: the dock was full.</summary>
    public const string OutOfBoxes = "out_of_boxes";

    /// <summary>Name of the mode in analytics.</summary>
    public abstract string AnalyticsName { get; }

    /// <summary>Reason for a loss in analytics.</summary>
    public virtual string LossReason => "lost";

    /// <summary>Name of the current level on screens.</summary>
    public virtual string Title => $"LEVEL {Gameplay.I.Level}";

    /// <summary>Place of the current level. It determines the animal on the cards and the music.</summary>
    public virtual Place Place => Places.I.FindForLevel(Gameplay.I.Level);

    /// <summary>Stars collected in the current level; null for a mode without stars.</summary>
    public virtual int? StarCount => null;

    /// <summary>Whether the player has made a move. Leaving before that costs nothing.</summary>
    public virtual bool HasPlayerActed => true;

    /// <summary>Describes what the player loses by leaving the level now; null for nothing.</summary>
    public virtual string? LeavePenalty => null;

    /// <summary>Whether something is still appearing or being taught. Nothing else should interrupt that.</summary>
    public virtual bool IsBusy => false;

    /// <summary>Whether the level can be paused now. False while it is being set up and once its end is decided.</summary>
    public virtual bool CanPause => true;

    /// <summary>Whether the level was nearly won. Then the card of the lost level says so.</summary>
    public virtual bool IsNearlyWon => false;

    /// <summary>Whether a lost level can be continued.</summary>
    public virtual bool HasSecondChance => true;

    /// <summary>Whether the card of a won level leads to the next one. Otherwise it leads to the home screen.</summary>
    public virtual bool HasNext => true;

    /// <summary>Explains why the level has stopped, and what continuing offers; 740 x 420.</summary>
    public virtual Box BuildSecondChance() => new Label("So close!\nContinue from here?", Look.Text with { Size = 52 }) { Size = new(740, 420) };

    /// <summary>Progress shown on the card after a level, at most 700 x 390, such as the levels left until new tiles. Null for none.</summary>
    public virtual Box? BuildProgress(bool isWon) => null;

    /// <summary>Called when the player wants to start or restart a level. Can let them choose something first, such as boosters.</summary>
    /// <param name="begin">Starts the level. Not called if that is not possible, or if the player cancels.</param>
    public virtual void Enter(Action begin) => begin();

    /// <summary>Called before a level starts. Another screen may still be visible, so there is time to prepare the place's pictures.</summary>
    public virtual void Prepare() { }

    /// <summary>Called once the place is visible.</summary>
    public virtual void Show() { }

    /// <summary>Sets up the level in place of the previous one. False if there is none that can be played.</summary>
    public abstract bool Load();

    /// <summary>Restarts a level without a move yet, with the same tiles. False for a mode that sets up another level instead.</summary>
    public virtual bool TryRestartUnchanged() => false;

    /// <summary>Stops combo timers and clocks until <see cref="UnPause"/> is called. Not called for popups alone.</summary>
    public virtual void Pause() { }

    public virtual void UnPause() { }

    /// <summary>Called when the player has paid to continue a lost level, before <see cref="Revive"/>. Save here that it was paid.</summary>
    public virtual void OnPaid(int coins) { }

    /// <summary>Continues a lost level.</summary>
    public abstract void Revive();

    /// <summary>Called when the player has earned a booster during the level. It is saved already and can be used at once.</summary>
    public virtual void OnBoosterEarned(RewardKind booster) { }

    /// <summary>Called when a level is won. From now on the next one is the current level.</summary>
    public virtual void OnWon() { }

    /// <summary>Called when a level is lost or restarted.</summary>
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
