using System.Numerics;

namespace Trillium.Engine;

/// <summary>A view into a space in which solids lie and fall. It fills its canvas and is drawn and pressed like any other control. One is seen at
/// a time.</summary>
public class SpaceView : Control
{
    readonly List<Solid> solids = [];
    double time;

    /// <param name="faces">What lies on the upper sides of its solids.</param>
    /// <param name="glow">What shines around a lifted one.</param>
    public SpaceView(SpaceCamera camera, SpaceFloor floor, IReadOnlyList<SolidFace> faces, Picture glow)
    {
        (Camera, Floor, Glow, Faces) = (camera, floor, faces.Count, new([.. faces, new(glow)]));
        Physics = new(floor);
        Anchor = Anchor.Fill;
    }

    public SpaceCamera Camera { get; }
    public SpaceFloor Floor { get; }

    /// <summary>The colour of shadows on the floor.</summary>
    public Color Shade { get; init; } = "#193F5C";

    /// <summary>A solid has hit something: which, and by how many units a second it was slowed down.</summary>
    public event Action<Solid, float>? Struck { add => Physics.Struck += value; remove => Physics.Struck -= value; }

    /// <summary>Whether anything in it falls, slides or tips.</summary>
    public bool IsMoving => Physics.IsAwake;

    internal SpacePhysics Physics { get; }
    internal FaceSheet Faces { get; }
    internal int Glow { get; }
    internal IReadOnlyList<Solid> Solids => solids;

    /// <summary>Another number than before once anything looks different.</summary>
    internal int Version { get; private set; }

    /// <summary>The solid with weight that is seen at a point of the canvas.</summary>
    public Solid? At(Vector2 canvasPoint) => Physics.Find(Camera.Ray(canvasPoint), except: null);

    /// <summary>What lies above a place, leaving out one solid.</summary>
    public Solid? Above(Vector3 place, Solid except) => Physics.Find((place, Vector3.UnitY), except);

    /// <summary>Takes a solid from the one that carries it. It stays where it is seen.</summary>
    public void Take(Solid solid)
    {
        solid.Settle();
        Add(solid);
    }

    internal void Change() => Version++;

    internal void Enter(Solid solid)
    {
        solids.Add(solid);
        if (solid.HasWeight) Physics.Add(solid);
        Change();
    }

    internal void Leave(Solid solid)
    {
        solids.Remove(solid);
        Physics.Remove(solid);
        Change();
    }

    protected override void OnFrame()
    {
        if (!IsMoving)
        {
            time = 0;
            return;
        }
        if (Physics.IsFast) Game.MovesFast();
        // Rounding must not cost a step in a frame that is as long as one.
        const float step = SpacePhysics.StepSeconds, rounding = step / 100;
        for (time += Game.Clock.Delta; time >= step - rounding; time -= step) Physics.Step();
    }

    protected internal override void Draw(Painter painter) => painter.Space(this, Area);

    protected override void OnDestroy() => Physics.Dispose();
}
