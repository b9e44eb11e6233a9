using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

public static class PopIn
{
    /// <summary>Scales a visual up from nothing, slightly beyond its size and back.</summary>
    public static Tween Appear(this Visual visual, float delay = 0, float seconds = 0.3f)
    {
        // Finish a running animation first: the new one takes the current scale for the full one.
        visual.Game.Tweens.Find<Growth>(visual)?.Complete();
        return visual.Scope.Add(new Growth(visual, seconds)).With(Ease.OutBack).After(delay);
    }

    sealed class Growth : Tween
    {
        readonly Visual visual;
        readonly Vector2 fullScale;
        bool isReady;

        public Growth(Visual visual, float seconds) : base(seconds)
        {
            Target = this.visual = visual;
            fullScale = visual.Scale;
            visual.Scale = default;
        }

        protected override void Apply(float eased, float progress)
        {
            // Hide the visual until its pictures are ready. Otherwise its parts would appear one by one.
            isReady |= progress == 1 || visual.Game.Find<Window>()?.TryLoadTextures(visual) != false;
            visual.Scale = isReady ? fullScale * eased : default;
        }
    }
}
