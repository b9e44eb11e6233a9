using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Three petals close over the screen and form a flower; when they open, another screen is visible.</summary>
public class PetalTransition : Canvas
{
    /// <summary>The screen is fully covered from shortly before this time until shortly after it.</summary>
    public const float CoverTime = 1.25f;
    public const float Length = 2.4f;

    /// <summary>At this distance from the centre a petal is outside the canvas.</summary>
    const float OffscreenDistance = 1180;
    const float SwingAngle = 50, PetalZoom = 1.9f;

    /// <summary>Angle that the whole flower turns to each side during the transition.</summary>
    const float TurnAngle = 14;

    /// <summary>Time limits, in seconds, for a slow machine to prepare the pictures.</summary>
    const float MaxWaitForPetals = 1, MaxWaitForScreen = 3;

    /// <summary>In seconds after the start, when the game is no longer busy with loading.</summary>
    const float PrepareDelay = 4;

    readonly Puppet flower;

    public PetalTransition() : base("transition")
    {
        Visible = false;
        CatchesPointer = true;
        Children =
        [
            flower = new("flower")
            {
                Anchor = Anchor.Center,
                Children =
                [
                    Petal(1, "#FFFFFF", (-148, -284, 38), (-114, -320, 20), (170, -262, 31)),
                    Petal(2, "#FFE0E9", (-176, -250, 34), (100, -370, 44), (142, -404, 23)),
                    Petal(3, "#FFF0F4", (-100, -340, 32), (124, -230, 24), (-40, -480, 42)),
                    new Image("effects/transition-heart") { Name = "heart", Anchor = Anchor.Center, Size = new(420, 420) },
                ],
                Animations = [Bloom()],
            },
        ];
    }

    public bool IsPlaying => Visible;

    /// <summary>Whether the petals cover the whole screen.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Prepares the petals in advance: they are large and take long to draw.</summary>
    protected override void OnCreate() =>
        Scope.After(PrepareDelay, () => Game.Find<Window>()?.Preload(FindAll<Image>().Select(image => image.Picture), PetalZoom));

    /// <summary>Calls <paramref name="change"/> while the petals cover the screen.</summary>
    public void Play(Action change)
    {
        Visible = true;
        Run(Cover(change));
    }

    /// <summary>Closes the petals as soon as their pictures are ready, and opens them as soon as those of the new screen are.</summary>
    IEnumerator<Wait> Cover(Action change)
    {
        var window = Game.Find<Window>();
        flower.Alpha = 0;
        // Their textures may have been released during a level.
        yield return WaitUntilReady(() => window?.IsReady(flower) != false, MaxWaitForPetals);
        flower.Alpha = 1;
        flower.Play("bloom");
        flower.Rotation = -TurnAngle;
        flower.TurnTo(TurnAngle, Length).With(Ease.Linear);
        Sounds.I.Play("Transition");
        yield return Wait.Seconds(CoverTime);
        Close();
        Scope.After(0, change);
        // The new screen appears in the second frame.
        yield return Wait.Frame;
        yield return Wait.Frame;
        yield return WaitUntilReady(() => window?.HasMissingTexture != true, MaxWaitForScreen);
        Open();
    }

    Wait WaitUntilReady(Func<bool> isReady, float timeout)
    {
        var end = Game.Clock.Game + timeout;
        return Wait.Until(() => isReady() || Game.Clock.Game > end);
    }

    /// <summary>Covers the screen at once, until <see cref="Open"/> is called.</summary>
    public void Close()
    {
        Visible = IsClosed = true;
        flower.Play("bloom", from: CoverTime);
        flower.Speed = 0;
    }

    public void Open()
    {
        (IsClosed, flower.Speed) = (false, 1);
        Sounds.I.Play("Transition");
        Scope.After(Length - CoverTime, () => Visible = false);
    }

    /// <summary>A petal is attached to the centre by its lower end. The box around it sets the direction it comes from.</summary>
    /// <param name="dew">Positions and sizes of the dewdrops, relative to the petal's lower end. Lit from the same side on all petals.</param>
    static Box Petal(int number, Color light, params (float X, float Y, float Side)[] dew)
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
                            Anchor = Anchor.At(foot.X, foot.Y), Position = new(drop.X, drop.Y), Size = new(drop.Side, drop.Side), Rotation = -angle,
                        }),
                    ],
                },
            ],
        };
    }

    static AnimationClip Bloom()
    {
        var clip = new AnimationClip("bloom", Length)
            .Scale("heart", (0.8f, 0), (1.15f, 1, Ease.OutBack), (1.4f, 1), (1.7f, 0, Ease.InBack))
            .Turn("heart", (0.8f, -120), (1.15f, 0, Ease.OutQuad), (1.4f, 0), (1.7f, 120, Ease.InQuad));
        for (var i = 1; i <= 3; i++)
        {
            var (enter, leave) = (0.1f * (i - 1), 1.3f + 0.08f * (i - 1));
            clip.Move($"petal {i}", (enter, 0, -OffscreenDistance), (enter + 0.85f, 0, 0, Ease.OutCubic), (leave, 0, 0),
                (leave + 0.9f, 0, -OffscreenDistance, Ease.InCubic));
            clip.Turn($"petal {i}", (enter, -SwingAngle), (enter + 0.95f, 0, Ease.OutCubic), (leave, 0), (leave + 0.9f, SwingAngle, Ease.InCubic));
        }
        return clip;
    }
}
