using System.Numerics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class BoxPositionTests
{
    readonly Game game = new();

    [Fact]
    public void Anchored_boxes_follow_the_size_of_their_parent()
    {
        var corner = new Box { Anchor = Anchor.BottomRight, Position = new(-10, -20), Size = new(4, 4) };
        var filling = new Box { Anchor = Anchor.Fill, Size = new(-20, -20) };
        var centered = new Box { Y = 50 };
        var panel = new Box { Position = new(0, 500), Size = new(200, 100), Children = [corner, filling, centered] };
        game.Root.Add(new Canvas { Children = [panel] });

        Assert.Equal(new Vector2(540 + 100 - 10, 500 + 50 - 20), corner.CanvasPosition);
        Assert.Equal(new Vector2(540, 500), centered.CanvasPosition);
        Assert.Equal(new Rect(450, 460, 180, 80), filling.CanvasArea);

        panel.Size = new(400, 100);
        Assert.Equal(new Vector2(540 + 200 - 10, 530), corner.CanvasPosition);
        Assert.Equal(380, filling.CanvasArea.Width);
    }

    [Fact]
    public void Child_of_a_box_scaled_to_zero_can_still_fly_to_its_target()
    {
        var popup = game.Root.Add(new Canvas { Children = [new Box { Y = 300, Zoom = 0 }] }).Find<Box>("Box")!;
        var coin = popup.Add(new Box(), keepTransform: true);
        coin.FlyTo(new(100, 200), 0.2f);
        game.Step(0.1);
        popup.Zoom = 1;
        game.Step(0.1);
        Assert.Equal(new Vector2(100, 200), coin.CanvasPosition);
    }

    [Fact]
    public void Node_can_keep_its_position_on_the_screen_when_its_parent_changes()
    {
        var canvas = game.Root.Add(new Canvas());
        var child = new Box { Position = new(30, 40), Size = new(10, 20), Rotation = 15, Zoom = 2 };
        canvas.Add(new Visual { Position = new(100, 200), Rotation = 30, Zoom = 0.5f, Children = [child] });
        var newParent = canvas.Add(new Box { Position = new(-300, 900), Size = new(50, 50), Rotation = -80, Zoom = 3 });
        var previousTransform = child.CanvasTransform;

        newParent.Add(child, keepTransform: true);

        Assert.Same(newParent, child.Parent);
        Assert.True(AreClose(previousTransform, child.CanvasTransform), $"{previousTransform} became {child.CanvasTransform}");
        static bool AreClose(Matrix3x2 a, Matrix3x2 b) =>
            Vector2.Distance(a.Translation, b.Translation) < 0.01f && Vector4.Distance(GetScaleAndRotation(a), GetScaleAndRotation(b)) < 0.001f;
        static Vector4 GetScaleAndRotation(Matrix3x2 transform) => new(transform.M11, transform.M12, transform.M21, transform.M22);
    }
}
