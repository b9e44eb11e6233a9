using Trillium.App;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The boosters of one level. It knows what they can do, not how many the player has.</summary>
public sealed class LevelBoosters(LevelController level)
{
    const float SoundDelay = 0.2f;

    readonly Dictionary<BoosterType, Booster> boosters = new()
    {
        [BoosterType.TileReturn] = new UndoBooster(level),
        [BoosterType.Shuffle] = new ShuffleBooster(level),
        [BoosterType.Hint] = new MagnetBooster(level),
        [BoosterType.ExtraBox] = new ExtraSlotBooster(level),
    };

    /// <summary>Whether the booster would do anything as the tiles lie now.</summary>
    public bool CanUse(BoosterType booster) => boosters[booster].CanUse;

    /// <summary>Lets a booster act; false when it could do nothing, or something else is moving tiles.</summary>
    public bool Use(BoosterType booster)
    {
        if (level is not { IsPlaying: true, IsBusy: false } || !CanUse(booster)) return false;
        boosters[booster].Activate();
        var settings = BoosterSettings.Of(booster);
        if (settings.Sound is { } sound) level.Scope.AfterReal(SoundDelay, () => Sounds.I.Play(sound, settings.Volume));
        ITracking.I?.TrackEvent(settings.Event);
        return true;
    }
}
