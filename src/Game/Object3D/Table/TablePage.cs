using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The controls of a 3D game on the table: clock, pause button and boosters.</summary>
public sealed class TablePage : Canvas
{
    /// <summary>Y coordinate of the boosters while no ad banner occupies the bottom of the canvas.</summary>
    public const float BoostersY = 1754;

    readonly Frost frost;

    public TablePage() : base("Table page")
    {
        Layer = Layers.BoardControls;
        Visible = false;
        Children =
        [
            frost = new() { Anchor = Anchor.Center, Alpha = 0 },
            Clock = new() { Position = new(8, 76) },
            new Control("Pause")
            {
                Position = new(457, 84), Size = new(106, 116), OnClick = () => Gameplay.I.ShowPausePanel(),
                Children = [new SoftShadow(), new Icon("level/button-pause"), new PressEffect()],
            },
            Boosters = new(BoosterType.AllBoosters, isOnTable: true) { Y = BoostersY },
        ];
        Clock.FreezeChanged += () => frost.FadeTo(Clock.IsFreeze ? 1 : 0, 0.4f);
    }

    /// <summary>The box beside the clock; null for none.</summary>
    public Box? Sign
    {
        get;
        set
        {
            field?.Destroy();
            field = value;
            if (value is not null) Add(value);
        }
    }

    public ClockController Clock { get; }
    public PUUIController Boosters { get; }

    /// <summary>Frost along the edges of the window.</summary>
    sealed class Frost : Image
    {
        public Frost() : base("table/frost") => ExceedsCanvas = true;

        protected override void Draw(Painter painter)
        {
            var size = Size + painter.WindowArea.Size - Canvas.DesignSize;
            painter.DrawPicture(Picture, new(-size / 2, size), Tint);
        }
    }
}
