using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Three petals close over the screen, and the flower is whole for a moment; when they part, another screen lies below.</summary>
public class PetalTransition : Canvas
{
    /// <summary>Nothing of the screen is seen from shortly before this moment until shortly after.</summary>
    public const float CoverTime = 1.25f;
    public const float Length = 2.4f;

    /// <summary>This far out, a petal has left the canvas.</summary>
    const float Away = 1180;
    const float Swing = 50, Swell = 1.9f;

    /// <summary>The whole flower turns a little all the while.</summary>
    const float Drift = 14;

    /// <summary>Nobody waits longer than this for a slow machine.</summary>
    const float ShortWait = 1, LongestWait = 3;

    /// <summary>When the game has come to rest after its start.</summary>
    const float PaintsAfter = 4;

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
                Acts = [Bloom()],
            },
        ];
    }

    public bool IsPlaying => Visible;

    /// <summary>Whether nothing else can be seen.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>The petals are large and take a while to be painted: that is done before they are first wanted.</summary>
    protected override void OnCreate() =>
        Scope.After(PaintsAfter, () => Game.Find<Window>()?.Prepare(FindAll<Image>().Select(image => image.Picture), Swell));

    /// <summary>Calls <paramref name="change"/> while the petals cover everything.</summary>
    public void Play(Action change)
    {
        Visible = true;
        Run(Cover(change));
    }

    /// <summary>The petals come once they are there, and part once all is there that lies below.</summary>
    IEnumerator<Wait> Cover(Action change)
    {
        var window = Game.Find<Window>();
        flower.Alpha = 0;
        // A level may have taken their room.
        yield return UntilThere(() => window?.IsMade(flower) != false, ShortWait);
        flower.Alpha = 1;
        flower.Play("bloom");
        flower.Rotation = -Drift;
        flower.TurnTo(Drift, Length).With(Ease.Linear);
        Sounds.I.Play("Transition");
        yield return Wait.Seconds(CoverTime);
        Close();
        Scope.After(0, change);
        // By then the new screen begins to show.
        yield return Wait.Frame;
        yield return Wait.Frame;
        yield return UntilThere(() => window?.HasGap != true, LongestWait);
        Open();
    }

    Wait UntilThere(Func<bool> isThere, float longest)
    {
        var end = Game.Clock.Game + longest;
        return Wait.Until(() => isThere() || Game.Clock.Game > end);
    }

    /// <summary>Stands closed until it is opened.</summary>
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

    /// <summary>A petal stands on its foot in the middle; the box around it points the way it comes from.</summary>
    /// <param name="dew">Where drops lie on it, seen from its foot, and how large they are.
    /// Their light comes from the same side on all petals.</param>
    static Box Petal(int number, Color light, params (float X, float Y, float Side)[] dew)
    {
        var (way, foot) = (120 * (number - 1), new Vector2(0.5f, 1380 / 1480f));
        return new($"way {number}")
        {
            Anchor = Anchor.Center, Rotation = way, Light = light,
            Children =
            [
                new Image("effects/transition-petal")
                {
                    Name = $"petal {number}", Anchor = Anchor.Center, Pivot = foot, Zoom = Swell,
                    Children =
                    [
                        .. dew.Select(drop => new Image("effects/dew")
                        {
                            Anchor = Anchor.At(foot.X, foot.Y), Position = new(drop.X, drop.Y), Size = new(drop.Side, drop.Side), Rotation = -way,
                        }),
                    ],
                },
            ],
        };
    }

    static Act Bloom()
    {
        var act = new Act("bloom", Length)
            .Scale("heart", (0.8f, 0), (1.15f, 1, Ease.OutBack), (1.4f, 1), (1.7f, 0, Ease.InBack))
            .Turn("heart", (0.8f, -120), (1.15f, 0, Ease.OutQuad), (1.4f, 0), (1.7f, 120, Ease.InQuad));
        for (var i = 1; i <= 3; i++)
        {
            var (come, go) = (0.1f * (i - 1), 1.3f + 0.08f * (i - 1));
            act.Move($"petal {i}", (come, 0, -Away), (come + 0.85f, 0, 0, Ease.OutCubic), (go, 0, 0), (go + 0.9f, 0, -Away, Ease.InCubic));
            act.Turn($"petal {i}", (come, -Swing), (come + 0.95f, 0, Ease.OutCubic), (go, 0), (go + 0.9f, Swing, Ease.InCubic));
        }
        return act;
    }
}
