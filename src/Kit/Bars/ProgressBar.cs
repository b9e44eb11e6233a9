using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A progress bar with an optional text. Its frame and its text scale with its height.</summary>
public class ProgressBar : Skin
{
    readonly Filling filling;
    readonly Label label;

    public ProgressBar(ColorFamily? family = null) : base("kit/bar-frame")
    {
        Anchor = Anchor.Top;
        Size = new(480, 64);
        filling = new(family is null || family == Look.Honey ? "kit/bar-fill" : $"kit/bar-fill-{family.Name}");
        Children =
        [
            new PicturePart(10, 10, 460, 40) { Children = [filling] },
            new PicturePart(30, 10, 420, 40) { Children = [label = new("", Look.OutlinedText) { Anchor = Anchor.Fill, ShrinksToFit = true }] },
        ];
    }

    /// <summary>From 0 (empty) to 1 (full).</summary>
    public float Progress { get => filling.Progress; set => filling.Progress = value; }

    public string Text { get => label.Text; set => label.Text = value; }

    /// <summary>A picture at the end of the filled part, such as a star. It moves along as the bar fills.</summary>
    public Box Head
    {
        init
        {
            value.Anchor = Anchor.Right;
            filling.Add(value);
        }
    }

    public Tween FillTo(float progress, float seconds) => Scope.Change(Progress, progress, seconds, value => Progress = value);

    /// <summary>The filled part of the bar. Never narrower than its two round ends; hidden while the progress is 0.</summary>
    sealed class Filling : Skin
    {
        public Filling(string picture) : base(picture) => Progress = 0;

        public float Progress
        {
            get;
            set
            {
                field = Math.Clamp(value, 0, 1);
                Active = field > 0;
                Anchor = new(default, new(field, 1));
            }
        }

        protected override Vector2 UnstretchedSize => new(MathF.Max(0, ParentArea.Height - Progress * ParentArea.Width), 0);
        protected override Vector2 Origin => base.Origin + new Vector2(UnstretchedSize.X / 2, 0);
    }
}
