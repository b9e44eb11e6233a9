using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Row of the list with a part of the road, which curves left and right in turn. The part that the player has walked is yellow.</summary>
class RoadRow : ListRow<int>
{
    public const float Length = 236;

    /// <summary>Horizontal middle of the road, relative to that of the screen.</summary>
    public const float Middle = -40;

    /// <summary>Width of its curves to either side.</summary>
    const float Swing = 30;

    readonly Image ground;
    readonly Gauge walked;

    public RoadRow(MissionPassPopup popup)
    {
        Popup = popup;
        Size = new(Canvas.DesignSize.X, Length);
        Children =
        [
            // Overlap the next row, so that no gap is visible between them.
            ground = new("pass/road-right") { Y = Length / 2 + 1, Height = Length + 2 },
            walked = new("pass/walked", Reveal.FromTop) { X = Middle, Y = Length / 2 },
        ];
    }

    protected MissionPassPopup Popup { get; }

    /// <summary>Returns a point on the road, relative to the top of the row before the first checkpoint.</summary>
    /// <param name="position">Index of a checkpoint, or a fraction between two of them.</param>
    public static Vector2 GetPoint(float position)
    {
        var distance = position + 1.5f;
        var row = (int)MathF.Floor(distance);
        return new(Middle + GetSide(row - 1) * Swing * MathF.Sin(MathF.PI * (distance - row)), distance * Length);
    }

    protected override void Show(int index)
    {
        ground.Picture = GetRoadPicture(index);
        walked.Scale = new(GetSide(index), 1);
        UpdateWalked();
    }

    /// <summary>Updates the part that the player has walked.</summary>
    public void UpdateWalked() => walked.Progress = Popup.PlayerPosition + 0.5f - Item;

    /// <summary>Animates changes beside the road.</summary>
    public virtual void Refresh() { }

    protected Picture GetRoadPicture(int row) => Picture.Find(Popup.GetPictureName(GetSide(row) > 0 ? "road-right" : "road-left"));

    static int GetSide(int row) => int.IsOddInteger(row) ? -1 : 1;
}
