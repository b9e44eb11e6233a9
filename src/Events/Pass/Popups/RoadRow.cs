using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>A stretch of the road. Stretches swing left and right in turn, and honey marks the way that was walked.</summary>
class RoadRow : ListRow<int>
{
    public const float Length = 236;

    /// <summary>The road's middle, counted from that of the screen.</summary>
    public const float Middle = -40;

    /// <summary>How far it swings to both sides.</summary>
    const float Swing = 30;

    readonly Image ground;
    readonly Gauge walked;

    public RoadRow(MissionPassPopup popup)
    {
        Popup = popup;
        Size = new(Canvas.DesignSize.X, Length);
        Children =
        [
            // It reaches a little below the next one, so that no gap is seen between them.
            ground = new("pass/road-right") { Y = Length / 2 + 1, Height = Length + 2 },
            walked = new("pass/walked", Reveal.FromTop) { X = Middle, Y = Length / 2 },
        ];
    }

    protected MissionPassPopup Popup { get; }

    /// <summary>Where the road lies, counted from the beginning of the stretch before the first check point.</summary>
    /// <param name="place">The check point's place, from 0, or a point between two of them.</param>
    public static Vector2 PointAt(float place)
    {
        var way = place + 1.5f;
        var stretch = (int)MathF.Floor(way);
        return new(Middle + SideOf(stretch - 1) * Swing * MathF.Sin(MathF.PI * (way - stretch)), way * Length);
    }

    protected override void Show(int index)
    {
        ground.Picture = GroundOf(index);
        walked.Scale = new(SideOf(index), 1);
        Walk();
    }

    /// <summary>The player has moved on.</summary>
    public void Walk() => walked.Share = Popup.PlayerAt + 0.5f - Item;

    /// <summary>The player sees what has changed beside the road.</summary>
    public virtual void Refresh() { }

    protected Picture GroundOf(int stretch) => Picture.Find(Popup.ArtOf(SideOf(stretch) > 0 ? "road-right" : "road-left"));

    static int SideOf(int stretch) => int.IsOddInteger(stretch) ? -1 : 1;
}
