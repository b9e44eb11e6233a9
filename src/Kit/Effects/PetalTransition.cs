using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Transition between two screens: three petals cover the old screen, form a flower, and open to show the new one.</summary>
public class PetalTransition : Canvas
{
    /// <summary>Seconds from the start of the animation until the petals cover the whole screen.</summary>
    public const float CoverTime = 1.25f;
    /// <summary>In seconds, without the time spent waiting for pictures.</summary>
    public const float Duration = 2.4f;

    /// <summary>Distance from the centre at which a petal is outside the canvas.</summary>
    const float OffscreenDistance = 1420;
    /// <summary>Each petal is turned by minus this angle before it enters, and by plus this angle after it has left, in degrees.</summary>
    const float PetalAngle = 50;
    const float PetalZoom = 1.9f;

    /// <summary>The flower turns from minus this angle to plus this angle during the transition, in degrees.</summary>
    const float TurnAngle = 14;

    /// <summary>Maximum time in seconds to wait for the petals' pictures, and then for those of the new screen, on a slow machine.</summary>
    const float MaxWait = 3;

    /// <summary>Delay in seconds before the petals are prepared, so as not to slow down the start of the game.</summary>
    const float PrepareDelay = 4;

    readonly Puppet flower;

    public PetalTransition() : base("transition")
    {
        flower = new("flower")
        {
            Anchor = Anchor.Center,
            Children =
            [
                CreatePetal(1, "#FFFFFF", (-148, -284, 38), (-114, -320, 20), (170, -262, 31)),
                CreatePetal(2, "#FFE0E9", (-176, -250, 34), (100, -370, 44), (142, -404, 23)),
                CreatePetal(3, "#FFF0F4", (-100, -340, 32), (124, -230, 24), (-40, -480, 42)),
                new Image("effects/transition-heart") { Name = "heart", Anchor = Anchor.Center, Size = new(420, 420) },
            ],
            Animations = [CreateCoverAndOpenClip()],
        };
        Visible = false;
        CatchesPointer = true;
        Children =
        [
            new Canvas("petals") { ExceedsCanvas = true, FillsWindow = true, Children = [flower] },
        ];
    }

    public bool IsPlaying => Visible;

    /// <summary>Whether the petals cover the whole screen.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Prepares the petals in advance: they are large and take long to draw.</summary>
    protected override void OnCreate() =>
        Scope.After(PrepareDelay, () => Game.Find<Window>()?.Preload(this, PetalZoom));

    /// <summary>Calls <paramref name="onCovered"/> while the petals cover the screen.</summary>
    public void Play(Action onCovered)
    {
        Visible = true;
        Run(CoverAndOpen(onCovered));
    }

    /// <summary>Plays the transition, and waits for pictures that are not ready.</summary>
    IEnumerator<Wait> CoverAndOpen(Action onCovered)
    {
        var window = Game.Find<Window>();
        flower.Alpha = 0;
        // The petals' textures may have been released since the last transition.
        yield return WaitUntilReady(() => window?.TryLoadTextures(flower) != false);
        flower.Alpha = 1;
        flower.Play("bloom");
        flower.Rotation = -TurnAngle;
        flower.TurnTo(TurnAngle, Duration).With(Ease.Linear);
        Sounds.I.Play("Transition");
        yield return Wait.Seconds(CoverTime);
        Close();
        Scope.After(0, onCovered);
        // Wait until the new screen has been drawn: its missing textures are unknown before that.
        yield return Wait.Frame;
        yield return Wait.Frame;
        yield return WaitUntilReady(() => window?.HasMissingTexture != true);
        Open();
    }

    Wait WaitUntilReady(Func<bool> isReady)
    {
        var deadline = Game.Clock.Game + MaxWait;
        return Wait.Until(() => isReady() || Game.Clock.Game > deadline);
    }

    /// <summary>Covers the screen at once, until <see cref="Open"/> is called.</summary>
    public void Close()
    {
        Visible = IsClosed = true;
        flower.Play("bloom", startSeconds: CoverTime);
        flower.Speed = 0;
    }

    public void Open()
    {
        (IsClosed, flower.Speed) = (false, 1);
        Sounds.I.Play("Transition");
        Scope.After(Duration - CoverTime, () => Visible = false);
    }

    /// <summary>Creates a petal in a box, whose rotation sets the direction from which the petal comes.</summary>
    /// <param name="dew">Dewdrops, relative to the petal's lower end. They are turned back by the angle of the box, so that light falls on all of
    /// them from the same side.</param>
    static Box CreatePetal(int number, Color light, params (float X, float Y, float Size)[] dew)
    {
        var (angle, foot) = (120 * (number - 1), new Vector2(0.5f, 1380 / 1480f));
        return new($"way {number}")
        {
            Anchor = Anchor.Center, Rotation = angle, Light = light,
            Children =
            [
                new Image("effects/transition-petal")
                {
                    Name = $"petal {number}", Anchor = Anchor.Center, Pivot = foot, Zoom = PetalZoom,
                    Children =
                    [
                        .. dew.Select(drop => new Image("effects/dew")
                        {
                            Anchor = Anchor.At(foot.X, foot.Y), Position = new(drop.X, drop.Y), Size = new(drop.Size, drop.Size), Rotation = -angle,
                        }),
                    ],
                },
            ],
        };
    }

    static AnimationClip CreateCoverAndOpenClip()
    {
        var clip = new AnimationClip("bloom", Duration)
            .Scale("heart", (0.8f, 0), (1.15f, 1, Ease.OutBack), (1.4f, 1), (1.7f, 0, Ease.InBack))
            .Turn("heart", (0.8f, -120), (1.15f, 0, Ease.OutQuad), (1.4f, 0), (1.7f, 120, Ease.InQuad));
        for (var i = 1; i <= 3; i++)
        {
            var (enter, leave) = (0.1f * (i - 1), 1.3f + 0.08f * (i - 1));
            clip.Move($"petal {i}", (enter, 0, -OffscreenDistance), (enter + 0.85f, 0, 0, Ease.OutCubic), (leave, 0, 0),
                (leave + 0.9f, 0, -OffscreenDistance, Ease.InCubic));
            clip.Turn($"petal {i}", (enter, -PetalAngle), (enter + 0.95f, 0, Ease.OutCubic), (leave, 0), (leave + 0.9f, PetalAngle, Ease.InCubic));
        }
        return clip;
    }
}
