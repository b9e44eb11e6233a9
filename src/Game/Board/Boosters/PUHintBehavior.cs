using Trillium.Engine;

namespace Trillium.Board;

/// <summary>The magnet: fetches the tiles that complete a triple, wherever they lie.</summary>
public sealed class PUHintBehavior(LevelController level) : PUBehavior(level)
{
    const float Pull = 0.3f, Rest = 1.2f;

    public override bool CanUsePU => Level.GetTilesHint() is not null;

    public override void Activate()
    {
        TileBehavior[] targets = [.. Level.GetTilesHint()!.Where(tile => !tile.IsSubmitted)];
        Level.IsBusy = true;
        foreach (var tile in targets)
        {
            // From now on nobody else can take it.
            tile.IsSubmitted = true;
            tile.Face.ScaleTo(1.15f, Pull);
        }
        Level.OnChanged();
        Level.Scope.After(Pull, () =>
        {
            foreach (var tile in targets) tile.Face.Rest();
            Level.SubmitElements(targets);
        });
        Level.Scope.After(Pull + Rest, () => Level.IsBusy = false);
    }

    public override IEnumerator<Wait> Fly(FlyingBooster icon, Func<bool> act) => icon.Attract(act);
}
