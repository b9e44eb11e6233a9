using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Trillium.Engine;

/// <summary>Simulates the solids with physics in a space. Deterministic: the same start gives the same result.</summary>
sealed class SpacePhysics : IBroadPhaseFilter, IDisposable
{
    public const float StepSeconds = 1 / 60f;
    const float WallHeight = 14, WallThickness = 2;
    /// <summary>In units per second. Slower movements look the same at 30 frames per second.</summary>
    const float MinFastSpeed = 0.3f;
    /// <summary>Minimum change of velocity that counts as a collision, in units per second. Sliding and gravity cause smaller changes.</summary>
    const float MinImpact = 1;

    /// <summary>SettledFriction applies once a solid has come to rest. It is higher, so that a heap does not slide whenever a solid is
    /// taken.</summary>
    const float InitialFriction = 0.1f, SettledFriction = 0.6f;

    readonly World world = new() { SubstepCount = 2, SolveMode = SolveMode.Deterministic };
    readonly Dictionary<Solid, RigidBody> bodies = [];
    readonly float floorY;

    public SpacePhysics(SpaceFloor floor)
    {
        world.BroadPhaseFilter = this;
        floorY = floor.Center.Y;
        var (x, z) = ((floor.Size.X + WallThickness) / 2, (floor.Size.Y + WallThickness) / 2);
        const float wallLength = 2 * WallHeight;
        AddStaticBox(new(0, -1, 0), new(wallLength, 2, wallLength));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            AddStaticBox(new(side * x, WallHeight / 2, 0), new(WallThickness, WallHeight, wallLength));
            AddStaticBox(new(0, WallHeight / 2, side * z), new(wallLength, WallHeight, WallThickness));
        }

        void AddStaticBox(Vector3 position, Vector3 size) =>
            CreateBody(floor.Center + position, Quaternion.Identity, size).MotionType = MotionType.Static;
    }

    /// <summary>Raised after each noticeable collision of a solid, with its change of velocity in units per second.</summary>
    public event Action<Solid, float>? Collided;

    public bool IsMoving { get; private set; }

    /// <summary>Whether any solid moves fast enough to need the full frame rate.</summary>
    public bool HasFastSolids { get; private set; }

    public void Add(Solid solid)
    {
        var body = CreateBody(solid.Position, solid.Rotation, solid.Size);
        (body.Friction, body.Damping, body.Tag) = (InitialFriction, (StepSeconds, 0.08f), solid);
        // With the default threshold, solids stop while they still slide or tip.
        (body.DeactivationTime, body.DeactivationThreshold) = (TimeSpan.FromSeconds(0.5), (0.03f, 0.03f));
        body.Velocity = solid.Velocity;
        bodies.Add(solid, body);
        IsMoving = true;
    }

    /// <summary>Removes a solid from the simulation. The physics engine wakes up the solids that touched it.</summary>
    public void Remove(Solid solid)
    {
        if (!bodies.Remove(solid, out var body)) return;
        world.Remove(body);
        IsMoving = true;
    }

    /// <summary>Call it when the game has moved or rotated a solid.</summary>
    public void UpdatePositionAndRotation(Solid solid)
    {
        if (!bodies.TryGetValue(solid, out var body)) return;
        (body.Position, body.Orientation) = (solid.Position, solid.Rotation);
        Wake(body);
    }

    public void UpdateVelocity(Solid solid)
    {
        if (!bodies.TryGetValue(solid, out var body)) return;
        body.Velocity = solid.Velocity;
        Wake(body);
    }

    public void Step()
    {
        foreach (var (solid, body) in bodies)
        {
            if (solid.UprightTorque > 0 && body.IsActive && solid.Up is { Y: < 0.99f } up)
                body.AngularVelocity += (JVector)Vector3.Cross(up, Vector3.UnitY) * solid.UprightTorque;
        }
        world.Step(StepSeconds, multiThread: false);
        IsMoving = HasFastSolids = false;
        foreach (var (solid, body) in bodies)
        {
            if (!body.IsActive)
            {
                body.Friction = SettledFriction;
                continue;
            }
            IsMoving = true;
            HasFastSolids |= body.Velocity.LengthSquared() > MinFastSpeed * MinFastSpeed;
            // Other solids may press a solid into the ground, where players could not reach it.
            if (body.Position.Y < floorY) body.Position = body.Position with { Y = floorY + solid.Size.Y / 2 };
            var impact = Vector3.Distance(body.Velocity, solid.Velocity);
            solid.SetPhysicsState(body.Position, body.Orientation, body.Velocity);
            if (impact > MinImpact) Collided?.Invoke(solid, impact);
        }
    }

    /// <summary>Returns the first solid with physics that a ray hits, or null.</summary>
    public Solid? RayCast((Vector3 From, Vector3 Direction) ray, Solid? except)
    {
        world.DynamicTree.RayCast(ray.From, ray.Direction, shape => GetSolid(shape) is { } solid && solid != except, null, out var found,
            out _, out _);
        return GetSolid(found);
    }

    public void Dispose() => world.Dispose();

    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy first, IDynamicTreeProxy second) =>
        GetSolid(first) is not { PassesThrough: true } && GetSolid(second) is not { PassesThrough: true };

    RigidBody CreateBody(Vector3 position, Quaternion rotation, Vector3 size)
    {
        var body = world.CreateRigidBody();
        body.AddShape(new BoxShape(size));
        (body.Position, body.Orientation) = (position, rotation);
        return body;
    }

    void Wake(RigidBody body)
    {
        body.SetActivationState(true);
        IsMoving = true;
    }

    static Solid? GetSolid(IDynamicTreeProxy? shape) => (shape as RigidBodyShape)?.RigidBody.Tag as Solid;
}
