using Trillium.App;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The boosters of one level. It knows what they can do, not how many the player has.</summary>
public sealed class PUController(LevelController level)
{
    const float SoundDelay = 0.2f;

    readonly Dictionary<BoosterType, PUBehavior> boosters = new()
    {
        [BoosterType.TileReturn] = new PUUndoBehavior(level),
        [BoosterType.Shuffle] = new PUShuffleBehavior(level),
        [BoosterType.Hint] = new PUHintBehavior(level),
        [BoosterType.ExtraBox] = new PUExtraSlotBehavior(level),
    };

    /// <summary>Whether the booster would do anything as the tiles lie now.</summary>
    public bool CanUsePU(BoosterType booster) => boosters[booster].CanUsePU;

    /// <summary>Lets a booster act; false when it could do nothing, or something else is moving tiles.</summary>
    public bool UsePowerUp(BoosterType booster)
    {
        if (level is not { IsPlaying: true, IsBusy: false } || !CanUsePU(booster)) return false;
        boosters[booster].Activate();
        var settings = PUSettings.Of(booster);
        level.Scope.AfterReal(SoundDelay, () => Sounds.I.Play(settings.Sound, settings.Volume));
        ITracking.I?.TrackEvent(settings.Event);
        return true;
    }
}
