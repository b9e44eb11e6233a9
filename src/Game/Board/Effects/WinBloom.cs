using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The animation of a win: a bud rises from the last triple and opens into a large flower.</summary>
public sealed class WinBloom : Box
{
    /// <summary>Seconds after the last match at which the bud starts to rise, starts to open, and is open.</summary>
    const float RiseStart = 0.2f, BloomStart = 0.45f, BloomEnd = 0.7f;

    const float RingTime = 0.9f;
    const int FlowerCount = 22;

    static readonly Template<Image> flower = new("Flower", () => new Image(
        SpecialThemeManager.I.CurrentTheme is { } season ? Game.Current.Random.GetItems(season.Flowers, 1)[0] : "effects/bloom")
    { Anchor = Anchor.TopLeft });

    static readonly Template<Image> goldenFlower = new("GoldenFlower", () => new Image("effects/bloom-golden") { Anchor = Anchor.TopLeft });

    /// <summary>Flowers with their relative frequency.</summary>
    static readonly (Template<Image>, int)[] flowers = [(flower, 99), (goldenFlower, 1)];

    /// <summary>Position on the canvas where the bud opens.</summary>
    static readonly Vector2 middle = new(540, 612);

    static readonly Template<Particles> trail = new("Bud", () => new Particles(
        new Emitter("effects/petal", "effects/petal-honey", "effects/sparkle")
        {
            PerSecond = 70, Seconds = 0.3f, Lifetime = (0.5f, 1), Offset = (0, 30), Speed = (20, 120), Acceleration = new(0, 240), Size = (24, 44),
            EndScale = 0.3f, Spin = (-200, 200),
        }));

    static readonly Template<Particles> wave = new("Wave", () => new Particles(
        new Emitter("effects/petal", "effects/petal-rose", "effects/petal-honey", "effects/petal-berry", "effects/petal-curled")
        {
            Burst = 70, Lifetime = (1.4f, 2.4f), Offset = (150, 260), Speed = (900, 1900), Drag = 1.7f, Acceleration = new(0, 260), Sway = (10, 50),
            Size = (34, 80), Spin = (-260, 260), FadeOut = 0.4f,
        },
        new Emitter("effects/sparkle", "effects/glint")
        {
            Burst = 26, Lifetime = (0.5f, 1.4f), Offset = (60, 330), Speed = (40, 300), Drag = 2, Size = (40, 90), EndScale = 0, FadeIn = 0.2f,
        }));

    /// <summary>Additional particles during a season.</summary>
    static readonly Emitter seasonWave = new()
    {
        Burst = 40, Lifetime = (1.6f, 2.8f), Offset = (120, 240), Speed = (700, 1800), Drag = 1.7f, Acceleration = new(0, 160), Sway = (10, 60),
        Size = (40, 84), Spin = (-120, 120), FadeOut = 0.4f,
    };

    readonly SpecialThemeData? season = SpecialThemeManager.I.CurrentTheme;
    readonly Vector2 from;
    readonly Image ring;
    readonly Box rays, bloom;
    readonly List<Image> shownFlowers = [];
    StateManager? stateManager;

    /// <summary>The pictures of the large flower, to load in advance.</summary>
    public static IEnumerable<Picture> Pictures => Picture.FindAll("effects").Where(picture => picture.Name.StartsWith("effects/win-"));

    /// <param name="from">Position on the canvas where the last three tiles have matched.</param>
    public WinBloom(Vector2 from) : base("bloom")
    {
        this.from = from;
        Anchor = Anchor.TopLeft;
        Order = DrawOrder.Sparks;
        ExceedsCanvas = true;
        Children =
        [
            rays = new() { Position = middle, Anchor = Anchor.TopLeft, Zoom = 0, Children = [new Rays { Anchor = Anchor.Center }] },
            ring = new("effects/win-wave") { Position = middle, Anchor = Anchor.TopLeft, Zoom = 0 },
            bloom = new()
            {
                Position = from, Anchor = Anchor.TopLeft, Zoom = 0,
                Children =
                [
                    .. new[] { 60, 180, 300 }.Select(angle => CreatePetal("effects/win-leaf", angle, new(0.5f, 400 / 420f))),
                    .. new[] { 120, 240, 0 }.Select(angle => CreatePetal("effects/win-petal", angle, new(0.5f, 440 / 480f))),
                    new Image("effects/win-heart") { Anchor = Anchor.Center, Zoom = 0.62f },
                ],
            },
        ];
    }

    protected override void OnCreate()
    {
        Pool.I.Take(trail, this).Follow(bloom);
        bloom.Rotation = -250;
        bloom.ScaleTo(0.16f, 0.15f).After(RiseStart - 0.1f);
        bloom.FlyAlong(BloomStart - RiseStart, Vector2.Lerp(from, middle, 0.5f) - new Vector2(160, 60), middle).With(Ease.OutQuad).After(RiseStart);
        bloom.TurnTo(0, BloomEnd - RiseStart + 0.25f).With(Ease.OutCubic).After(RiseStart);
        bloom.ScaleTo(0.98f, BloomEnd - BloomStart + 0.12f).With(Ease.OutBack).After(BloomStart);
        rays.ScaleTo(1, 0.5f).After(BloomStart);
        Scope.After(BloomStart + 0.08f, StartWave);
        stateManager = Game.Find<StateManager>();
        stateManager?.PopUpOpened += FadeOut;
    }

    protected override void OnDestroy() => stateManager?.PopUpOpened -= FadeOut;

    /// <summary>Starts the wave of light, with petals and flowers.</summary>
    void StartWave()
    {
        ring.ScaleTo(1400 / 600f, RingTime).With(Ease.OutQuad);
        ring.FadeTo(0, 0.4f).After(RingTime - 0.4f);
        Pool.I.Take(wave, this).Position = middle;
        if (season is not null) Add(new Particles(seasonWave with { Pictures = season.Petals })).Position = middle;
        for (var i = 0; i < FlowerCount; i++)
        {
            var position = new Vector2(70 + 940 * Game.Random.NextSingle(), 960 + 310 * Game.Random.NextSingle());
            var flower = Pool.I.Take(flowers, this);
            (flower.Position, flower.Rotation) = (position, Game.Random.Next(120));
            // Flowers further down seem closer to the player, and are therefore larger.
            flower.Zoom = (0.32f + 0.3f * (position.Y - 960) / 310) * 80 / flower.Size.X;
            flower.SendToBack();
            flower.Appear(RingTime * Vector2.Distance(position, middle) / 1400, 0.35f);
            shownFlowers.Add(flower);
        }
    }

    /// <summary>Fades out when a popup opens. The large flower closes first: if it faded, its petals would shine through each other.</summary>
    void FadeOut(string popUp)
    {
        bloom.KillTweens();
        bloom.ScaleTo(0, 0.2f).With(Ease.InQuad);
        this.FadeTo(0, 0.2f).After(0.15f).Then(() =>
        {
            shownFlowers.ForEach(Pool.I.Return);
            Destroy();
        });
    }

    static Image CreatePetal(string picture, float angle, Vector2 pivot) => new(picture) { Anchor = Anchor.Center, Pivot = pivot, Rotation = angle };
}
