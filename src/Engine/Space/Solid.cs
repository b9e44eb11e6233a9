using System.Numerics;

namespace Trillium.Engine;

/// <summary>A 3D box in a <see cref="SpaceView"/>, usually with a picture (its face) on its upper side. If its parent is a solid, too, its position,
/// rotation and scale are relative to the parent.</summary>
public class Solid(string name = "") : Node(name)
{
    SolidState state = new(default, Quaternion.Identity, Vector3.One, 1, NoFace, null, false, false);
    Vector3 velocity;

    public const int NoFace = -1;

    /// <summary>The position of its centre.</summary>
    public Vector3 Position
    {
        get => state.Position;
        set
        {
            State = state with { Position = value };
            Space?.Physics.UpdatePositionAndRotation(this);
        }
    }

    public Quaternion Rotation
    {
        get => state.Rotation;
        set
        {
            State = state with { Rotation = value };
            Space?.Physics.UpdatePositionAndRotation(this);
        }
    }

    /// <summary>Its size at scale 1. The scale does not affect collisions.</summary>
    public Vector3 Size { get => state.Size; set => State = state with { Size = value }; }

    public float Scale { get => state.Scale; set => State = state with { Scale = value }; }

    /// <summary>The index of its face in the view's list, or <see cref="NoFace"/>.</summary>
    public int FaceIndex { get => state.FaceIndex; set => State = state with { FaceIndex = value }; }

    /// <summary>If null, only its face is visible.</summary>
    public SolidColors? Colors { get => state.Colors; set => State = state with { Colors = value }; }

    /// <summary>Whether it is tinted to show that it cannot be taken.</summary>
    public bool IsCovered { get => state.IsCovered; set => State = state with { IsCovered = value }; }

    /// <summary>Whether it glows, for example while it is held.</summary>
    public virtual bool HasGlow { get => state.HasGlow; set => State = state with { HasGlow = value }; }

    /// <summary>Whether it takes part in the physics simulation.</summary>
    public bool HasPhysics
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            velocity = default;
            if (value) Space?.Physics.Add(this);
            else Space?.Physics.Remove(this);
        }
    }

    /// <summary>Whether its collisions are disabled.</summary>
    public bool PassesThrough { get; set; }

    /// <summary>How strongly its upper side turns up while it moves.</summary>
    public float UprightTorque { get; set; }

    /// <summary>In units per second. Has no effect without physics.</summary>
    public Vector3 Velocity
    {
        get => velocity;
        set
        {
            velocity = value;
            Space?.Physics.UpdateVelocity(this);
        }
    }

    /// <summary>Its position in the space, also if it has a parent solid.</summary>
    public Vector3 SpacePosition => State.Position;
    public Quaternion SpaceRotation => State.Rotation;

    /// <summary>The direction of its upper side.</summary>
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, SpaceRotation);

    /// <summary>The view that contains it. Null while it is inactive.</summary>
    protected internal SpaceView? Space { get; private set; }

    /// <summary>Gets its appearance in the space. Sets the one relative to its parent solid.</summary>
    internal SolidState State
    {
        get
        {
            if (Parent is not Solid { State: var parentState }) return state;
            return state with
            {
                Position = parentState.Position + Vector3.Transform(state.Position * parentState.Scale, parentState.Rotation),
                Rotation = parentState.Rotation * state.Rotation,
                Scale = parentState.Scale * state.Scale,
                IsCovered = parentState.IsCovered || state.IsCovered,
            };
        }
        private set
        {
            state = value;
            Space?.MarkChanged();
        }
    }

    /// <summary>Converts its position, rotation and scale from values relative to its parent solid to values in the space.</summary>
    internal void ConvertStateToSpace() => State = State with { IsCovered = state.IsCovered };

    /// <summary>Called when the physics simulation has moved it.</summary>
    internal void SetPhysicsState(Vector3 position, Quaternion rotation, Vector3 velocity)
    {
        this.velocity = velocity;
        State = state with { Position = position, Rotation = rotation };
    }

    protected override void OnEnable()
    {
        Space = FindParent<SpaceView>() ?? throw new InvalidOperationException($"{Name} is not in a SpaceView");
        Space.Enter(this);
    }

    protected override void OnDisable()
    {
        Space?.Leave(this);
        Space = null;
    }
}
