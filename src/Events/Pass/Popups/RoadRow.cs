using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Row with a part of the road. The part that the player has walked is yellow.</summary>
class RoadRow : ListRow<int>
{
    public const float RowHeight = 236;

    /// <summary>Horizontal middle of the road, relative to the middle of the screen.</summary>
    public const float RoadMiddle = -40;

    /// <summary>Distance by which the road curves to either side.</summary>
    const float Swing = 30;

    readonly Image road;
    readonly Gauge walkedRoad;

    public RoadRow(MissionPassPopup popup)
    {
        Popup = popup;
        Size = new(Canvas.DesignSize.X, RowHeight);
        Children =
        [
            // Overlap the next row, so that no gap is visible between them.
            road = new("pass/road-right") { Y = RowHeight / 2 + 1, Height = RowHeight + 2 },
            walkedRoad = new("pass/walked", Reveal.FromTop) { X = RoadMiddle, Y = RowHeight / 2 },
        ];
    }

    protected MissionPassPopup Popup { get; }

    /// <summary>Returns a point on the road, relative to the middle of the first row's top edge.</summary>
    /// <param name="position">Index of a checkpoint, or a fraction between two of them.</param>
    public static Vector2 GetPoint(float position)
    {
        var distanceInRows = position + 1.5f;
        var row = (int)MathF.Floor(distanceInRows);
        return new(RoadMiddle + GetSide(row - 1) * Swing * MathF.Sin(MathF.PI * (distanceInRows - row)), distanceInRows * RowHeight);
    }

    protected override void Show(int index)
    {
        road.Picture = GetRoadPicture(index);
        walkedRoad.Scale = new(GetSide(index), 1);
        UpdateWalkedRoad();
    }

    /// <summary>Updates the part that the player has walked.</summary>
    public void UpdateWalkedRoad() => walkedRoad.Progress = Popup.PlayerPosition + 0.5f - Item;

    /// <summary>Updates what the row shows besides the road, such as gifts.</summary>
    public virtual void Refresh() { }

    protected Picture GetRoadPicture(int index) => Picture.Find(Popup.GetPictureName(GetSide(index) > 0 ? "road-right" : "road-left"));

    /// <summary>Returns 1 for rows that curve to the right, -1 for those that curve to the left.</summary>
    static int GetSide(int index) => int.IsOddInteger(index) ? -1 : 1;
}
