using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The magnet: moves the tiles that complete a triple to the dock, even if they are covered.</summary>
public sealed class PUHintBehavior(LevelController level) : PUBehavior(level)
{
    const float PullTime = 0.3f, MoveTime = 1.2f;

    public override bool CanUsePU => Level.GetTilesHint() is not null;

    public override void Activate()
    {
        TileBehavior[] targets = [.. Level.GetTilesHint()!.Where(tile => !tile.IsSubmitted)];
        Level.IsBusy = true;
        foreach (var tile in targets)
        {
            // Mark the tile as taken, so that nothing else can take it meanwhile.
            tile.IsSubmitted = true;
            tile.Face.ScaleTo(1.15f, PullTime);
        }
        Level.OnChanged();
        Level.Scope.After(PullTime, () =>
        {
            foreach (var tile in targets) tile.Face.Reset();
            Level.SubmitElements(targets);
        });
        Level.Scope.After(PullTime + MoveTime, () => Level.IsBusy = false);
    }

    public override IEnumerator<Wait> AnimateAndUse(FlyingBooster icon, Func<bool> tryUse) => icon.UseMagnet(tryUse);
}
