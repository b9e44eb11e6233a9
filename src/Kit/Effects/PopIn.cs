using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

public static class PopIn
{
    /// <summary>Scales a visual up from nothing, slightly beyond its size and back.</summary>
    public static Tween Appear(this Visual visual, float delay = 0, float seconds = 0.3f)
    {
        // A visual that is still appearing has not reached its full size yet.
        visual.Game.Tweens.Find<Growth>(visual)?.Complete();
        return visual.Scope.Add(new Growth(visual, seconds)).With(Ease.OutBack).After(delay);
    }

    sealed class Growth : Tween
    {
        readonly Visual visual;
        readonly Vector2 size;
        bool isReady;

        public Growth(Visual visual, float seconds) : base(seconds)
        {
            Target = this.visual = visual;
            size = visual.Scale;
            visual.Scale = default;
        }

        protected override void Apply(float eased, float progress)
        {
            // Wait for all of its pictures: otherwise parts of it would appear one by one.
            isReady |= progress == 1 || visual.Game.Find<Window>()?.IsReady(visual) != false;
            visual.Scale = isReady ? size * eased : default;
        }
    }
}
