using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The triumph of a won level: a bud of light rises from the last triple and opens into a great bloom; a ring of light runs through
/// the place, petals ride on it, and flowers spring up where it passes.</summary>
public sealed class WinBloom : Box
{
    /// <summary>When the bud leaves, opens, and has its full size; all after the last three have matched.</summary>
    const float Leaves = 0.2f, Opens = 0.45f, Open = 0.7f;

    const float RingTime = 0.9f;
    const int Flowers = 22;

    static readonly Template<Image> flower = new("Flower", () => new Image(
        SpecialThemeManager.I.CurrentTheme is { } season ? Game.Current.Random.GetItems(season.Flowers, 1)[0] : "effects/bloom")
    { Anchor = Anchor.TopLeft });

    static readonly Template<Image> goldenFlower = new("GoldenFlower", () => new Image("effects/bloom-golden") { Anchor = Anchor.TopLeft });

    /// <summary>About every fifth win a golden one is among them.</summary>
    static readonly (Template<Image>, int)[] flowers = [(flower, 99), (goldenFlower, 1)];

    static readonly Vector2 middle = new(540, 612);

    static readonly Template<Particles> trail = new("Bud", () => new Particles(
        new Emitter("effects/petal", "effects/petal-honey", "effects/sparkle")
        {
            PerSecond = 70, Seconds = 0.3f, Life = (0.5f, 1), Distance = (0, 30), Speed = (20, 120), Pull = new(0, 240), Size = (24, 44),
            GrowTo = 0.3f, Spin = (-200, 200),
        }));

    static readonly Template<Particles> wave = new("Wave", () => new Particles(
        new Emitter("effects/petal", "effects/petal-rose", "effects/petal-honey", "effects/petal-berry", "effects/petal-curled")
        {
            Burst = 70, Life = (1.4f, 2.4f), Distance = (150, 260), Speed = (900, 1900), Drag = 1.7f, Pull = new(0, 260), Sway = (10, 50),
            Size = (34, 80), Spin = (-260, 260), FadeOut = 0.4f,
        },
        new Emitter("effects/sparkle", "effects/glint")
        {
            Burst = 26, Life = (0.5f, 1.4f), Distance = (60, 330), Speed = (40, 300), Drag = 2, Size = (40, 90), GrowTo = 0, FadeIn = 0.2f,
        }));

    /// <summary>What a season adds to the wave.</summary>
    static readonly Emitter seasonWave = new()
    {
        Burst = 40, Life = (1.6f, 2.8f), Distance = (120, 240), Speed = (700, 1800), Drag = 1.7f, Pull = new(0, 160), Sway = (10, 60),
        Size = (40, 84), Spin = (-120, 120), FadeOut = 0.4f,
    };

    readonly SpecialThemeData? season = SpecialThemeManager.I.CurrentTheme;
    readonly Vector2 from;
    readonly Image ring;
    readonly Box rays, bloom;
    readonly List<Image> sprung = [];
    StateManager? screens;

    /// <param name="from">Where the last three have matched.</param>
    public WinBloom(Vector2 from) : base("bloom")
    {
        this.from = from;
        Anchor = Anchor.TopLeft;
        Order = DrawOrder.Sparks;
        Children =
        [
            rays = new() { Position = middle, Anchor = Anchor.TopLeft, Zoom = 0, Children = [new Rays { Anchor = Anchor.Center }] },
            ring = new("effects/win-wave") { Position = middle, Anchor = Anchor.TopLeft, Zoom = 0 },
            bloom = new()
            {
                Position = from, Anchor = Anchor.TopLeft, Zoom = 0,
                Children =
                [
                    .. new[] { 60, 180, 300 }.Select(angle => Leaf("effects/win-leaf", angle, new(0.5f, 400 / 420f))),
                    .. new[] { 120, 240, 0 }.Select(angle => Leaf("effects/win-petal", angle, new(0.5f, 440 / 480f))),
                    new Image("effects/win-heart") { Anchor = Anchor.Center, Zoom = 0.62f },
                ],
            },
        ];
    }

    protected override void OnCreate()
    {
        Pool.I.Take(trail, this).Follow(bloom);
        bloom.Rotation = -250;
        bloom.ScaleTo(0.16f, 0.15f).After(Leaves - 0.1f);
        bloom.FlyAlong(Opens - Leaves, Vector2.Lerp(from, middle, 0.5f) - new Vector2(160, 60), middle).With(Ease.OutQuad).After(Leaves);
        bloom.TurnTo(0, Open - Leaves + 0.25f).With(Ease.OutCubic).After(Leaves);
        bloom.ScaleTo(0.98f, Open - Opens + 0.12f).With(Ease.OutBack).After(Opens);
        rays.ScaleTo(1, 0.5f).After(Opens);
        Scope.After(Opens + 0.08f, PassOn);
        screens = Game.Find<StateManager>();
        screens?.PopUpOpened += Leave;
    }

    protected override void OnDestroy() => screens?.PopUpOpened -= Leave;

    /// <summary>The ring of light sets out.</summary>
    void PassOn()
    {
        ring.ScaleTo(1400 / 600f, RingTime).With(Ease.OutQuad);
        ring.FadeTo(0, 0.4f).After(RingTime - 0.4f);
        Pool.I.Take(wave, this).Position = middle;
        if (season is not null) Add(new Particles(seasonWave with { Pictures = season.Petals })).Position = middle;
        for (var i = 0; i < Flowers; i++)
        {
            var place = new Vector2(70 + 940 * Game.Random.NextSingle(), 960 + 310 * Game.Random.NextSingle());
            var flower = Pool.I.Take(flowers, this);
            (flower.Position, flower.Rotation) = (place, Game.Random.Next(120));
            // Those further down are nearer.
            flower.Zoom = (0.32f + 0.3f * (place.Y - 960) / 310) * 80 / flower.Size.X;
            flower.SendToBack();
            flower.Appear(RingTime * Vector2.Distance(place, middle) / 1400, 0.35f);
            sprung.Add(flower);
        }
    }

    /// <summary>The card comes.</summary>
    void Leave(string popUp) => this.FadeTo(0, 0.35f).Then(() =>
    {
        sprung.ForEach(Pool.I.GiveBack);
        Destroy();
    });

    static Image Leaf(string picture, float angle, Vector2 root) => new(picture) { Anchor = Anchor.Center, Pivot = root, Rotation = angle };
}
