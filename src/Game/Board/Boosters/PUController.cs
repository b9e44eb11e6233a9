using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Applies boosters in one level. Does not subtract them from the player's stock.</summary>
public sealed class PUController(LevelController level) : IBoosterTarget
{
    const float SoundDelay = 0.2f;

    readonly Dictionary<BoosterType, PUBehavior> behaviors = BoosterType.AllBoosters.ToDictionary(booster => booster,
        booster => booster.CreateBehavior(level));

    public Node Level => level;
    public bool IsUndecided => level.IsUndecided;
    public bool IsBusy => level.IsBusy;

    public bool CanUsePU(BoosterType booster) => behaviors[booster].CanUsePU;

    public bool UsePowerUp(BoosterType booster)
    {
        if (level is not { IsPlaying: true, IsBusy: false } || !CanUsePU(booster)) return false;
        behaviors[booster].Activate();
        level.Scope.AfterReal(SoundDelay, () => Sounds.I.Play(booster.Sound.Name, booster.Sound.Volume));
        ITracking.I?.TrackEvent(booster.Event);
        return true;
    }

    public IEnumerator<Wait> AnimateAndUse(BoosterType booster, FlyingBooster icon, Func<bool> tryUse) =>
        behaviors[booster].AnimateAndUse(icon, tryUse);
}
