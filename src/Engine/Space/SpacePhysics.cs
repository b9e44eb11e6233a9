using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Trillium.Engine;

/// <summary>Lets solids fall, push each other and come to rest. The same space goes the same way each time.</summary>
sealed class SpacePhysics : IBroadPhaseFilter, IDisposable
{
    public const float StepSeconds = 1 / 60f;
    const float WallHeight = 14, WallWidth = 2;
    /// <summary>In units a second: what moves more slowly looks the same in half as many frames.</summary>
    const float Fast = 0.3f;
    /// <summary>What changes its speed by less has only slid or fallen on.</summary>
    const float LightestBlow = 1;

    /// <summary>What falls slides off others. Once it has rested it holds on to them:
    /// a heap must not creep as a whole whenever one is taken.</summary>
    const float Slippery = 0.1f, Firm = 0.6f;

    /// <summary>Any other way of solving gives other heaps at each start.</summary>
    readonly World world = new() { SubstepCount = 2, SolveMode = SolveMode.Deterministic };
    readonly Dictionary<Solid, RigidBody> bodies = [];
    readonly float ground;

    public SpacePhysics(SpaceFloor floor)
    {
        world.BroadPhaseFilter = this;
        ground = floor.Middle.Y;
        var (x, z) = ((floor.Size.X + WallWidth) / 2, (floor.Size.Y + WallWidth) / 2);
        const float far = 2 * WallHeight;
        Block(new(0, -1, 0), new(far, 2, far));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            Block(new(side * x, WallHeight / 2, 0), new(WallWidth, WallHeight, far));
            Block(new(0, WallHeight / 2, side * z), new(far, WallHeight, WallWidth));
        }

        void Block(Vector3 place, Vector3 size) => NewBody(floor.Middle + place, Quaternion.Identity, size).MotionType = MotionType.Static;
    }

    /// <summary>Something was hit, so many units a second hard.</summary>
    public event Action<Solid, float>? Struck;

    /// <summary>Whether anything moves by itself.</summary>
    public bool IsAwake { get; private set; }

    /// <summary>Whether it moves so fast that every frame counts.</summary>
    public bool IsFast { get; private set; }

    public void Add(Solid solid)
    {
        var body = NewBody(solid.Place, solid.Turn, solid.Size);
        (body.Friction, body.Damping, body.Tag) = (Slippery, (StepSeconds, 0.08f), solid);
        // With the usual threshold, solids fall asleep while they still slide or tip.
        (body.DeactivationTime, body.DeactivationThreshold) = (TimeSpan.FromSeconds(0.5), (0.03f, 0.03f));
        body.Velocity = solid.Velocity;
        bodies.Add(solid, body);
        IsAwake = true;
    }

    /// <summary>Whatever touched it wakes up by itself.</summary>
    public void Remove(Solid solid)
    {
        if (!bodies.Remove(solid, out var body)) return;
        world.Remove(body);
        IsAwake = true;
    }

    /// <summary>It was put elsewhere.</summary>
    public void Put(Solid solid)
    {
        if (!bodies.TryGetValue(solid, out var body)) return;
        (body.Position, body.Orientation) = (solid.Place, solid.Turn);
        Wake(body);
    }

    public void Push(Solid solid)
    {
        if (!bodies.TryGetValue(solid, out var body)) return;
        body.Velocity = solid.Velocity;
        Wake(body);
    }

    public void Step()
    {
        foreach (var (solid, body) in bodies)
        {
            if (solid.Righting > 0 && body.IsActive && solid.Up is { Y: < 0.99f } up)
                body.AngularVelocity += (JVector)Vector3.Cross(up, Vector3.UnitY) * solid.Righting;
        }
        world.Step(StepSeconds, multiThread: false);
        IsAwake = IsFast = false;
        foreach (var (solid, body) in bodies)
        {
            if (!body.IsActive)
            {
                body.Friction = Firm;
                continue;
            }
            IsAwake = true;
            IsFast |= body.Velocity.LengthSquared() > Fast * Fast;
            // What falls on it may press it into the ground, where nobody could reach it.
            if (body.Position.Y < ground) body.Position = body.Position with { Y = ground + solid.Size.Y / 2 };
            var blow = Vector3.Distance(body.Velocity, solid.Velocity);
            solid.Follow(body.Position, body.Orientation, body.Velocity);
            if (blow > LightestBlow) Struck?.Invoke(solid, blow);
        }
    }

    /// <summary>The first solid with weight that a ray meets.</summary>
    public Solid? Find((Vector3 From, Vector3 Direction) ray, Solid? except)
    {
        world.DynamicTree.RayCast(ray.From, ray.Direction, shape => SolidOf(shape) is { } solid && solid != except, null, out var found,
            out _, out _);
        return SolidOf(found);
    }

    public void Dispose() => world.Dispose();

    bool IBroadPhaseFilter.Filter(IDynamicTreeProxy one, IDynamicTreeProxy other) =>
        SolidOf(one) is not { PassesThrough: true } && SolidOf(other) is not { PassesThrough: true };

    RigidBody NewBody(Vector3 place, Quaternion turn, Vector3 size)
    {
        var body = world.CreateRigidBody();
        body.AddShape(new BoxShape(size));
        (body.Position, body.Orientation) = (place, turn);
        return body;
    }

    void Wake(RigidBody body)
    {
        body.SetActivationState(true);
        IsAwake = true;
    }

    static Solid? SolidOf(IDynamicTreeProxy? shape) => (shape as RigidBodyShape)?.RigidBody.Tag as Solid;
}
