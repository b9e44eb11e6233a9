using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A bar that fills, with words on it if wanted. It keeps its proportions at any height.</summary>
public class ProgressBar : Skin
{
    readonly Filling filling;
    readonly Label label;

    public ProgressBar(Family? family = null) : base("kit/bar-frame")
    {
        Anchor = Anchor.Top;
        Size = new(480, 64);
        filling = new(family is null || family == Look.Honey ? "kit/bar-fill" : $"kit/bar-fill-{family.Name}");
        Children =
        [
            new PicturePart(10, 10, 460, 40) { Children = [filling] },
            new PicturePart(30, 10, 420, 40) { Children = [label = new("", Look.Mark) { Anchor = Anchor.Fill, Shrinks = true }] },
        ];
    }

    /// <summary>From 0, empty, to 1, full.</summary>
    public float Share { get => filling.Share; set => filling.Share = value; }

    public string Text { get => label.Text; set => label.Text = value; }

    /// <summary>What rides at the end of the filling.</summary>
    public Box Head
    {
        init
        {
            value.Anchor = Anchor.Right;
            filling.Add(value);
        }
    }

    /// <summary>Fills or empties it in this many seconds.</summary>
    public Tween FillTo(float share, float seconds) => Scope.Change(Share, share, seconds, at => Share = at);

    /// <summary>A filling is never narrower than its two round ends; an empty one does not show.</summary>
    sealed class Filling : Skin
    {
        public Filling(string picture) : base(picture) => Share = 0;

        public float Share
        {
            get;
            set
            {
                field = Math.Clamp(value, 0, 1);
                Active = field > 0;
                Anchor = new(default, new(field, 1));
            }
        }

        protected override Vector2 Extent => new(MathF.Max(0, Ground.Height - Share * Ground.Width), 0);
        protected override Vector2 Origin => base.Origin + new Vector2(Extent.X / 2, 0);
    }
}
