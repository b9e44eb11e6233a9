using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

public static class PopIn
{
    /// <summary>Lets a thing appear: it swells from small a little beyond its size and settles.</summary>
    public static Tween Appear(this Visual visual, float delay = 0, float seconds = 0.3f)
    {
        // One that is still appearing has not reached its size yet.
        visual.Game.Tweens.Find<Growth>(visual)?.Complete();
        return visual.Scope.Add(new Growth(visual, seconds)).With(Ease.OutBack).After(delay);
    }

    sealed class Growth : Tween
    {
        readonly Visual visual;
        readonly Vector2 size;
        bool isWhole;

        public Growth(Visual visual, float seconds) : base(seconds)
        {
            Target = this.visual = visual;
            size = visual.Scale;
            visual.Scale = default;
        }

        protected override void Apply(float eased, float share)
        {
            // It would grow in pieces.
            isWhole |= share == 1 || visual.Game.Find<Window>()?.IsMade(visual) != false;
            visual.Scale = isWhole ? size * eased : default;
        }
    }
}
