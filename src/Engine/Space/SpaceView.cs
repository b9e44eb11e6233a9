using System.Numerics;

namespace Trillium.Engine;

/// <summary>Shows a 3D space in which solids lie and fall, on the whole canvas. Only one can be visible at a time.</summary>
public class SpaceView : Control
{
    readonly List<Solid> solids = [];
    double unsimulatedTime;

    /// <param name="faces">The pictures for the upper sides of its solids.</param>
    /// <param name="glow">The picture of the glow around a solid.</param>
    public SpaceView(SpaceCamera camera, SpaceFloor floor, IReadOnlyList<SolidFace> faces, Picture glow)
    {
        (Camera, Floor, GlowFaceIndex, FaceSheet) = (camera, floor, faces.Count, new([.. faces, new(glow)]));
        Physics = new(floor);
        Anchor = Anchor.Fill;
    }

    public SpaceCamera Camera { get; }
    public SpaceFloor Floor { get; }

    /// <summary>The colour of shadows on the floor.</summary>
    public Color ShadowColor { get; set; } = "#193F5C";

    /// <summary>Raised after each noticeable collision of a solid, with its change of velocity in units per second.</summary>
    public event Action<Solid, float>? Collided { add => Physics.Collided += value; remove => Physics.Collided -= value; }

    /// <summary>Whether any solid with physics has not yet come to rest.</summary>
    public bool IsMoving => Physics.IsMoving;

    internal SpacePhysics Physics { get; }
    internal FaceSheet FaceSheet { get; }
    internal int GlowFaceIndex { get; }
    internal IReadOnlyList<Solid> Solids => solids;

    /// <summary>Increases whenever the space may look different.</summary>
    internal int Version { get; private set; }

    /// <summary>Returns the solid with physics at a point of the canvas, or null.</summary>
    public Solid? FindAt(Vector2 canvasPoint) => Physics.RayCast(Camera.GetRay(canvasPoint), except: null);

    /// <summary>Returns the lowest solid with physics directly above a point, other than <paramref name="except"/>. Null if there is none.</summary>
    public Solid? FindAbove(Vector3 position, Solid except) => Physics.RayCast((position, Vector3.UnitY), except);

    /// <summary>Moves a solid from its parent solid to this view, without changing its place in the space.</summary>
    public void Detach(Solid solid)
    {
        solid.ConvertStateToSpace();
        Add(solid);
    }

    internal void MarkChanged() => Version++;

    internal void Enter(Solid solid)
    {
        solids.Add(solid);
        if (solid.HasPhysics) Physics.Add(solid);
        MarkChanged();
    }

    internal void Leave(Solid solid)
    {
        solids.Remove(solid);
        Physics.Remove(solid);
        MarkChanged();
    }

    protected override void OnFrame()
    {
        if (!IsMoving)
        {
            unsimulatedTime = 0;
            return;
        }
        if (Physics.HasFastSolids) Game.KeepFullFrameRate();
        // A frame that is exactly as long as a step must run one step, despite rounding errors.
        const float step = SpacePhysics.StepSeconds, rounding = step / 100;
        for (unsimulatedTime += Game.Clock.Delta; unsimulatedTime >= step - rounding; unsimulatedTime -= step) Physics.Step();
    }

    protected internal override void Draw(Painter painter) => painter.DrawSpace(this, Area);

    protected override void OnDestroy() => Physics.Dispose();
}
