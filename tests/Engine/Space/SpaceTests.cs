using System.Numerics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class SpaceTests
{
    static readonly Vector3 solidSize = new(1, 0.3f, 1.2f);

    readonly InputSimulator input = new(new Game());
    readonly SpaceView view = new(new(53, 40, default, 125), new(default, new(6, 8)), [], Picture.Find("table/glow"));

    public SpaceTests() => Game.Current.Root.Add(new Canvas { Children = [view] });

    Solid Add(Vector3 position, float angle = 0) => view.Add(new Solid
    {
        Size = solidSize, Position = position, Rotation = Quaternion.CreateFromYawPitchRoll(angle, angle, 0), HasPhysics = true,
    });

    void WaitUntilStill() => Assert.True(input.WaitUntil(() => !view.IsMoving, timeoutSeconds: 20));

    [Fact]
    public void Heap_settles_within_its_walls_and_again_after_solids_are_removed()
    {
        var solids = Enumerable.Range(0, 40).Select(i => Add(new(i % 5 - 2, 2 + i / 5, i % 3 - 1), i * 0.1f)).ToList();
        WaitUntilStill();
        Assert.All(solids, solid => Assert.True(MathF.Abs(solid.Position.X) < 3 && MathF.Abs(solid.Position.Z) < 4 && solid.Position.Y > 0.13f,
            $"{solid.Position}"));

        while (solids.Count > 1)
        {
            solids[0].Destroy();
            solids.RemoveAt(0);
            input.Wait();
        }
        WaitUntilStill();
        Assert.Equal(solidSize.Y / 2, solids[0].Position.Y, 0.02f);
    }

    [Fact]
    public void Nearest_solid_with_weight_is_found()
    {
        Solid below = Add(new(0, 0.15f, 0)), above = Add(new(0, 0.45f, 0)), beside = Add(new(2, 0.15f, 1));
        WaitUntilStill();
        Assert.Same(above, view.FindAt(view.Camera.ToCanvas(above.Position)));
        Assert.Same(beside, view.FindAt(view.Camera.ToCanvas(beside.Position)));
        Assert.Null(view.FindAt(view.Camera.ToCanvas(new(-2, 0, -3))));
        Assert.Same(above, view.FindAbove(below.Position, except: below));

        above.HasPhysics = false;
        Assert.Same(below, view.FindAt(view.Camera.ToCanvas(below.Position)));
    }

    [Fact]
    public void Child_solid_moves_when_its_parent_rotates()
    {
        var parent = Add(new(1, 3, 1));
        var child = parent.Add(new Solid { Position = new(0.5f, 0, 0) });
        parent.HasPhysics = false;
        parent.Rotation = Quaternion.CreateFromYawPitchRoll(MathF.PI, 0, 0);
        Assert.Equal(new Vector3(0.5f, 3, 1), child.State.Position, (a, b) => Vector3.Distance(a, b) < 0.001f);
        view.Detach(child);
        Assert.Equal(new Vector3(0.5f, 3, 1), child.Position, (a, b) => Vector3.Distance(a, b) < 0.001f);
    }

    [Fact]
    public void Solid_lands_on_others_once_it_no_longer_passes_through_them()
    {
        var lower = Add(new(0, 0.15f, 0));
        var upper = Add(new(0, 2, 0));
        upper.PassesThrough = true;
        input.Wait(0.2f);
        upper.PassesThrough = false;
        WaitUntilStill();
        Assert.True(upper.Position.Y > lower.Position.Y + 0.25f);
    }
}
