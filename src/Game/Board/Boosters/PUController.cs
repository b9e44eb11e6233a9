using Trillium.App;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The boosters of one level. It knows what they can do, not how many the player has.</summary>
public sealed class PUController(LevelController level)
{
    const float SoundDelay = 0.2f;

    readonly Dictionary<PUType, PUBehavior> behaviors = new()
    {
        [PUType.Undo] = new PUUndoBehavior(level),
        [PUType.Shuffle] = new PUShuffleBehavior(level),
        [PUType.Hint] = new PUHintBehavior(level),
        [PUType.ExtraSlot] = new PUExtraSlotBehavior(level),
    };

    /// <summary>Whether the booster would do anything as the tiles lie now.</summary>
    public bool CanUsePU(PUType type) => behaviors[type].CanUsePU;

    /// <summary>Lets a booster act; false when it could do nothing, or something else is moving tiles.</summary>
    public bool UsePowerUp(PUType type)
    {
        if (level is not { IsPlaying: true, IsBusy: false } || !CanUsePU(type)) return false;
        behaviors[type].Activate();
        var settings = PUSettings.Of(type);
        if (settings.Sound is { } sound) level.Scope.AfterReal(SoundDelay, () => Sounds.I.Play(sound, settings.Volume));
        ITracking.I?.TrackEvent(settings.Event);
        return true;
    }
}
